import * as Haptics from 'expo-haptics';
import { useEffect, useRef, useState } from 'react';
import { Keyboard, Platform, useWindowDimensions, View, type DimensionValue } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTheme } from './theme';
import { Breakpoints, Motion, TabBarBasePad, TabBarHeight } from './tokens';

export { useReduceMotion } from './reduce-motion';

const MIN_BOTTOM_INSET = 32;
const LARGE_TEXT_ABOVE = 1.25;

export function useIsDesktop() {
  return useWindowDimensions().width >= Breakpoints.desktop;
}

/** Whether the system's text is so large that what stands side by side must go below each other. */
export function useIsLargeText() {
  return useWindowDimensions().fontScale > LARGE_TEXT_ABOVE;
}

export function useBottomSafeInset() {
  return Math.max(useSafeAreaInsets().bottom, MIN_BOTTOM_INSET);
}

export function useTabBarHeight() {
  return TabBarHeight - TabBarBasePad + useBottomSafeInset();
}

/** What scrolling content leaves free at its end, so that the last item clears the tab bar. */
export function useTabBarInset() {
  const tabBarHeight = useTabBarHeight();
  return useIsDesktop() ? 0 : tabBarHeight;
}

/** The root style of a screen that is drawn under the status bar. */
export function useScreenStyle() {
  const { background } = useTheme();
  const { top } = useSafeAreaInsets();
  return { flex: 1, backgroundColor: background, paddingTop: top };
}

export function useKeyboardInset() {
  const [height, setHeight] = useState(0);

  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', (event) =>
      setHeight(event.endCoordinates?.height ?? 0),
    );
    const hidden = Keyboard.addListener('keyboardDidHide', () => setHeight(0));
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, []);

  return Math.max(0, height);
}

/**
 * Gives shares of the height that the keyboard leaves. Phones would take a percentage of the whole
 * window, also in a container that gives way to the keyboard; a browser's window gets lower with its
 * keyboard, but not the container.
 */
export function useShareOfHeight({ avoidKeyboard = true } = {}) {
  const { height } = useWindowDimensions();
  const keyboardInset = useKeyboardInset();
  const room = avoidKeyboard ? height - keyboardInset : height;
  return (share: number): DimensionValue =>
    Platform.OS === 'web' ? `${share * 100}%` : share * room;
}

/** How far below the window's top a container begins: the offset of the keyboard-avoiding view in it. */
export function useKeyboardOffset() {
  const containerRef = useRef<View>(null);
  const [offset, setOffset] = useState(0);

  function onLayout() {
    // On Android `measureInWindow` counts from below the status bar, and the keyboard from above it.
    containerRef.current?.measure((_x, _y, _width, _height, _pageX, pageY) =>
      setOffset(Math.max(0, Math.round(pageY))),
    );
  }

  return { containerRef, onLayout, offset };
}

export function useHover() {
  const [isHovered, setIsHovered] = useState(false);
  const [hoverProps] = useState(() => ({
    onHoverIn: () => setIsHovered(true),
    onHoverOut: () => setIsHovered(false),
  }));
  return { isHovered, hoverProps };
}

export function useFocus() {
  const [isFocused, setIsFocused] = useState(false);
  const [focusProps] = useState(() => ({
    onFocus: () => setIsFocused(true),
    onBlur: () => setIsFocused(false),
  }));
  return { isFocused, focusProps };
}

export function useDebounced<Value>(value: Value, delayMs: number = Motion.gentle) {
  const [held, setHeld] = useState(value);

  useEffect(() => {
    if (Object.is(value, held)) return;
    const timer = setTimeout(() => setHeld(() => value), delayMs);
    return () => clearTimeout(timer);
  }, [value, delayMs, held]);

  return held;
}

function haptic(start: () => Promise<void>) {
  if (Platform.OS !== 'web') start().catch(() => {});
}

export const hapticTap = () => haptic(() => Haptics.selectionAsync());
export const hapticError = () =>
  haptic(() => Haptics.notificationAsync(Haptics.NotificationFeedbackType.Error));
export const hapticSuccess = () =>
  haptic(() => Haptics.notificationAsync(Haptics.NotificationFeedbackType.Success));
