import { act, render, screen } from '@testing-library/react-native';
import type { GestureResponderEvent } from 'react-native';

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
