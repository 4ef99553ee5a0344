import { act, render, renderHook, screen } from '@testing-library/react-native';
import type { GestureResponderEvent } from 'react-native';

import { TapShield } from './overlays/TapShield';
import { notePress } from './touches';
import { useOneAtATime } from './useOneAtATime';

test('the place of a step that must not be mistaken rests until a second press is meant', async () => {
  jest.useFakeTimers();
  const { result: oneAtATime } = renderHook(() => useOneAtATime(1000));
  render(<TapShield />);
  const isResting = () => screen.queryByTestId('tap-shield') !== null;

  notePress({ nativeEvent: { pageX: 100, pageY: 200 } } as GestureResponderEvent);
  await act(async () => oneAtATime.current(() => Promise.resolve()));
  act(() => jest.advanceTimersByTime(900));
  expect(isResting()).toBe(true);
  act(() => jest.advanceTimersByTime(100));
  expect(isResting()).toBe(false);
});
