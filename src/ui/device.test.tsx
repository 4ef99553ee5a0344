import { act, renderHook } from '@testing-library/react-native';
import { useRouter } from 'expo-router';
import { Keyboard, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import {
  useBottomSafeInset,
  useDebounced,
  useKeyboardInset,
  useTabBarHeight,
  useTabBarInset,
} from './device';
import { useGoBack } from './navigation';

jest.mock('expo-router', () => ({ useRouter: jest.fn() }));
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: jest.fn() }));
jest.mock('react-native/Libraries/Utilities/useWindowDimensions', () => ({
  __esModule: true,
  default: jest.fn(),
}));

test.each([
  { bottom: 0, width: 899, inset: 32, bar: 92, left: 92 },
  { bottom: 48, width: 899, inset: 48, bar: 108, left: 108 },
  { bottom: 48, width: 900, inset: 48, bar: 108, left: 0 },
])('a window $width wide with $bottom at its end', ({ bottom, width, inset, bar, left }) => {
  jest.mocked(useSafeAreaInsets).mockReturnValue({ top: 0, right: 0, bottom, left: 0 });
  jest.mocked(useWindowDimensions).mockReturnValue({ width, height: 800, scale: 1, fontScale: 1 });
  const { result } = renderHook(() => [useBottomSafeInset(), useTabBarHeight(), useTabBarInset()]);
  expect(result.current).toEqual([inset, bar, left]);
});

test('the keyboard counts once it stands', () => {
  const listeners: Record<string, (event?: unknown) => void> = {};
  jest.spyOn(Keyboard, 'addListener').mockImplementation((name, listener) => {
    listeners[name] = listener as () => void;
    return { remove: () => delete listeners[name] } as never;
  });
  const { result, unmount } = renderHook(useKeyboardInset);
  act(() => listeners.keyboardDidShow?.({ endCoordinates: { height: 300 } }));
  expect(result.current).toBe(300);
  act(() => listeners.keyboardDidHide?.());
  expect(result.current).toBe(0);
  unmount();
  expect(listeners).toEqual({});
});

test.each([
  { hasHistory: true, goes: 'back' },
  { hasHistory: false, goes: 'replace' },
] as const)('leaving a screen with history: $hasHistory', ({ hasHistory, goes }) => {
  const router = { canGoBack: () => hasHistory, back: jest.fn(), replace: jest.fn() };
  jest.mocked(useRouter).mockReturnValue(router as never);
  renderHook(() => useGoBack('/settings')).result.current();
  expect(router[goes]).toHaveBeenCalledTimes(1);
  expect(router.replace.mock.calls).toEqual(hasHistory ? [] : [['/settings']]);
});

describe('a debounced value', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  function type(texts: string[]) {
    const { result, rerender } = renderHook((value: string) => useDebounced(value), {
      initialProps: texts[0]!,
    });
    for (const text of texts.slice(1)) {
      act(() => jest.advanceTimersByTime(100));
      rerender(text);
    }
    return result;
  }

  test('is passed on when it rests', () => {
    const result = type(['1', '12', '123']);
    act(() => jest.advanceTimersByTime(319));
    expect(result.current).toBe('1');
    act(() => jest.advanceTimersByTime(1));
    expect(result.current).toBe('123');
  });

  test('is not passed on when it returns in time', () => {
    const result = type(['1', '12', '1']);
    act(() => jest.advanceTimersByTime(1000));
    expect(result.current).toBe('1');
    expect(jest.getTimerCount()).toBe(0);
  });
});
