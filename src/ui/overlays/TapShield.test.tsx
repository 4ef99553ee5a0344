import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, Platform, Text } from 'react-native';

import { PlainPressable } from '../controls/PlainPressable';
import { noteMove, notePress } from '../touches';
import { SECOND_TAP_MS, swallowSecondTap, TapShield } from './TapShield';
import { useReportWindow } from './windows-up';

const centers = () =>
  screen
    .queryAllByTestId('tap-shield')
    .map(({ props: { style } }) => [style.left + 40, style.top + 40]);
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

function Window({ isUp }: { isUp: boolean }) {
  useReportWindow(isUp);
  return <TapShield />;
}

beforeAll(() => void jest.useFakeTimers());
beforeEach(() => pass(SECOND_TAP_MS));

test('a place rests until a double tap there would be over, but not after a drag', () => {
  render(<TapShield />);
  notePress({ pageX: 100, pageY: 200 });
  pass(300);
  act(() => swallowSecondTap());
  expect(centers()).toEqual([[100, 200]]);
  pass(150);
  expect(centers()).toEqual([]);
  act(() => swallowSecondTap());
  expect(centers()).toEqual([]);

  // A window may come late, and what comes with it doesn't shorten its rest.
  act(() => swallowSecondTap(SECOND_TAP_MS));
  pass(400);
  act(() => swallowSecondTap());
  expect(centers()).toEqual([[100, 200]]);
  pass(50);

  // Nor does a clock that is set back lengthen it.
  notePress({ pageX: 100, pageY: 200 });
  jest.setSystemTime(Date.now() - 60_000);
  act(() => swallowSecondTap());
  pass(SECOND_TAP_MS);
  expect(centers()).toEqual([]);

  notePress({ pageX: 100, pageY: 200 });
  noteMove({ pageX: 110, pageY: 300 });
  act(() => swallowSecondTap(SECOND_TAP_MS));
  expect(centers()).toEqual([]);
});

test.each([
  ['by a press, until a double tap there would be over', 100, 350],
  ['by itself, for as long as a double tap takes', 1200, SECOND_TAP_MS],
])('a place rests when a window closes %s', (_, closesAfterMs, restsMs) => {
  const { rerender } = render(<Window isUp />);
  notePress({ pageX: 100, pageY: 200 });
  pass(closesAfterMs);
  rerender(<Window isUp={false} />);
  pass(restsMs - 1);
  expect(centers()).toEqual([[100, 200]]);
  pass(1);
  expect(centers()).toEqual([]);
});

test('a button that moves others is shielded, also in a page that begins lower than the window', () => {
  const remove = jest.fn();
  const press = (name: string) => {
    notePress({ pageX: 300, pageY: 50, screenX: 325, screenY: 150 });
    fireEvent.press(screen.getByText(name));
    return centers();
  };
  render(
    <>
      <PlainPressable onPress={() => {}}>
        <Text>Editar</Text>
      </PlainPressable>
      <PlainPressable movesOthers onPress={remove}>
        <Text>Quitar</Text>
      </PlainPressable>
      <TapShield />
    </>,
  );
  expect(press('Editar')).toEqual([]);
  // Only iOS counts from such a page's own corner, and tells the place on the screen too.
  expect(press('Quitar')).toEqual([Platform.OS === 'ios' ? [325, 150] : [300, 50]]);

  // Only there does iOS draw anything above a page that it presents.
  let above = screen.getByTestId('tap-shield').parent;
  while (above && !/FullWindowOverlay/.test(String(above.type))) above = above.parent;
  expect(above !== null).toBe(Platform.OS === 'ios');

  pass(SECOND_TAP_MS);
  const listeners = jest.mocked(AccessibilityInfo.addEventListener).mock.calls as unknown[][];
  const hear = listeners.find(([event]) => event === 'screenReaderChanged')?.[1];
  (hear as ((isOn: boolean) => void) | undefined)?.(true);
  remove.mockClear();
  expect(press('Quitar')).toHaveLength(Platform.OS === 'ios' ? 0 : 1);
  if (Platform.OS !== 'ios') return;
  press('Quitar');
  expect(remove).toHaveBeenCalledTimes(1);
  pass(SECOND_TAP_MS);
  press('Quitar');
  expect(remove).toHaveBeenCalledTimes(2);
});
