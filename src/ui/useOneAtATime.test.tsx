import { act, render, renderHook, screen } from '@testing-library/react-native';

import { TapShield } from './overlays/TapShield';
import { notePress } from './touches';
import { useOneAtATime } from './useOneAtATime';

test('the place of a step that must not be mistaken rests until a second press is meant', async () => {
  jest.useFakeTimers();
  const { result: oneAtATime } = renderHook(() => useOneAtATime(1000));
  render(<TapShield />);
  const isResting = () => screen.queryByTestId('tap-shield') !== null;

  notePress({ pageX: 100, pageY: 200 });
  // Who waits may scroll or tap on a field meanwhile.
  const wait = async () => notePress({ pageX: 300, pageY: 600 });
  await act(async () => oneAtATime.current(wait));
  expect(screen.getByTestId('tap-shield')).toHaveStyle({ left: 60, top: 160 });
  act(() => jest.advanceTimersByTime(900));
  expect(isResting()).toBe(true);
  act(() => jest.advanceTimersByTime(100));
  expect(isResting()).toBe(false);
});
