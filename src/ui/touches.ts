import { createContext } from 'react';
import { StyleSheet, type GestureResponderEvent } from 'react-native';

// Browsers understand these only from a style sheet, not from an inline style.
const styles = StyleSheet.create({
  passThrough: { pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
});

/** For a view that takes no touches itself while its children do. */
export const PASS_THROUGH = styles.passThrough;

/** For a view in which nothing takes touches. */
export const UNTOUCHABLE = styles.untouchable;

/** For what is tapped while one writes: a browser would take the focus, and the keyboard, from the field. */
export const LEAVE_FOCUS =
  process.env.EXPO_OS === 'web' ? { onMouseDown: (event: Event) => event.preventDefault() } : {};

export type Point = { x: number; y: number };

/** Of the window, the corner that presses count from in most places. */
export const WINDOW_CORNER: { readonly current: Point } = { current: { x: 0, y: 0 } };

/** Where in the window the presses around a component count from. */
export const PressCornerContext = createContext(WINDOW_CORNER);

let lastPress: (Point & { at: number }) | undefined;

/** Every press of the kit tells where it comes down; one by a key has no place. */
export function notePress({ nativeEvent }: GestureResponderEvent, corner = WINDOW_CORNER.current) {
  const { pageX: x, pageY: y } = nativeEvent;
  lastPress = x === undefined ? undefined : { x: corner.x + x, y: corner.y + y, at: Date.now() };
}

/** Where in the window, and at what time. */
export const latestPress = () => lastPress;
