import { act, renderHook } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';

import { useReduceMotion } from './reduce-motion';

test('views follow the setting while the app runs, whichever of them leaves first', async () => {
  const listeners = new Set<(isReduced: boolean) => void>();
  jest.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockResolvedValue(true);
  jest.spyOn(AccessibilityInfo, 'addEventListener').mockImplementation(((
    _name: string,
    listener: () => void,
  ) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  }) as never);

  const first = renderHook(useReduceMotion);
  const second = renderHook(useReduceMotion);
  expect(second.result.current).toBe(false);
  await act(async () => {});
  expect(second.result.current).toBe(true);

  first.unmount();
  act(() => listeners.forEach((listener) => listener(false)));
  expect(second.result.current).toBe(false);
  second.unmount();
  expect(listeners.size).toBe(0);
});
