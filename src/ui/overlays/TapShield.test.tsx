import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, Platform, Text, View, type GestureResponderEvent } from 'react-native';

import { PlainPressable } from '../controls/PlainPressable';
import { PressCorner } from '../PressCorner';
import { notePress } from '../touches';
import { TapShield, useSecondTapSwallowed } from './TapShield';

function OpenedScreen() {
  useSecondTapSwallowed();
  return null;
}

test('a screen takes no part in the double tap that opened it, and soon takes the next one', () => {
  jest.useFakeTimers();
  const isShielded = () => screen.queryByTestId('tap-shield') !== null;
  const { rerender } = render(<TapShield />);
  const open = (key: string) =>
    rerender(
      <>
        <TapShield />
        <OpenedScreen key={key} />
      </>,
    );

  notePress({ nativeEvent: { pageX: 100, pageY: 200 } } as GestureResponderEvent);
  act(() => jest.advanceTimersByTime(300));
  open('soon');
  expect(isShielded()).toBe(true);
  act(() => jest.advanceTimersByTime(150));
  expect(isShielded()).toBe(false);
  open('late');
  expect(isShielded()).toBe(false);
});

test('a button that moves others is shielded, also in a page that begins lower than the window', () => {
  const remove = jest.fn();
  const press = (name: string) => {
    const button = screen.getByText(name);
    fireEvent(button, 'pressIn', { nativeEvent: { pageX: 300, pageY: 50 } });
    fireEvent.press(button);
    const shields = screen.queryAllByTestId('tap-shield');
    return shields.map(({ props: { style } }) => [style.left + 40, style.top + 40]);
  };
  // The tests' window is 750 × 1334.
  jest
    .mocked(View.prototype.measure)
    .mockImplementation((report) => report(0, 0, 700, 1200, 0, 34));
  render(
    <>
      <PressCorner>
        <PlainPressable onPress={() => {}}>
          <Text>Editar</Text>
        </PlainPressable>
        <PlainPressable movesOthers onPress={remove}>
          <Text>Quitar</Text>
        </PlainPressable>
      </PressCorner>
      <TapShield />
    </>,
  );
  fireEvent(screen.UNSAFE_getByType(PressCorner).findByType(View), 'layout');
  expect(press('Editar')).toEqual([]);
  expect(press('Quitar')).toEqual([[325, 150]]);

  // Only there does iOS draw anything above a page that it presents.
  let above = screen.getByTestId('tap-shield').parent;
  while (above && !/FullWindowOverlay/.test(String(above.type))) above = above.parent;
  expect(above !== null).toBe(Platform.OS === 'ios');

  act(() => jest.advanceTimersByTime(450));
  const listeners = jest.mocked(AccessibilityInfo.addEventListener).mock.calls as unknown[][];
  const hear = listeners.find(([event]) => event === 'screenReaderChanged')?.[1];
  (hear as ((isOn: boolean) => void) | undefined)?.(true);
  remove.mockClear();
  expect(press('Quitar')).toHaveLength(Platform.OS === 'ios' ? 0 : 1);
  if (Platform.OS !== 'ios') return;
  press('Quitar');
  expect(remove).toHaveBeenCalledTimes(1);
  act(() => jest.advanceTimersByTime(450));
  press('Quitar');
  expect(remove).toHaveBeenCalledTimes(2);
});
