import { act, renderHook } from '@testing-library/react-native';

import { useRotatingPlaceholder } from './useRotatingPlaceholder';

let mockKeywords: string[] | undefined;
let mockIsMotionReduced = false;

jest.mock('@/ui/device', () => ({ useReduceMotion: () => mockIsMotionReduced }));
jest.mock('@/data/recommendations/suggested-keywords', () => ({
  useSuggestedKeywords: () => ({ data: mockKeywords?.map((keyword) => ({ keyword })) }),
}));

test('the hint turns with the clock only while there is something to turn and it is wanted', () => {
  jest.useFakeTimers({ now: 4000 });
  const field = renderHook(useRotatingPlaceholder, { initialProps: { enabled: true } });
  expect(field.result.current).toBeUndefined();

  mockKeywords = ['lamp', 'sofa'];
  field.rerender({ enabled: true });
  expect(field.result.current).toBe('lamp');
  act(() => jest.advanceTimersByTime(4000));
  expect(field.result.current).toBe('sofa');

  field.rerender({ enabled: false });
  expect(field.result.current).toBeUndefined();
  act(() => jest.advanceTimersByTime(8000));
  field.rerender({ enabled: true });
  expect(field.result.current).toBe('lamp');

  mockIsMotionReduced = true;
  field.rerender({ enabled: true });
  expect(field.result.current).toBeUndefined();
  jest.useRealTimers();
});
