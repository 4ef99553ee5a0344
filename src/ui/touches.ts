import { Dimensions, StyleSheet } from 'react-native';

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
type Touch = { pageX: number; pageY: number; screenX?: number; screenY?: number };

/** As far as a finger strays within a tap, or between two; what lies beyond is meant. */
export const REACH = 40;

export const isNear = (a: Point, b: Point, reach = REACH) =>
  Math.abs(a.x - b.x) < reach && Math.abs(a.y - b.y) < reach;

/** Where in the window. */
function placeOf({ pageX: x, pageY: y, screenX = x, screenY = y }: Touch): Point {
  if (process.env.EXPO_OS !== 'ios') return { x, y };
  // A page that iOS presents counts from its own corner. An iPad's window may be a part of the screen.
  const [window, screen] = [Dimensions.get('window'), Dimensions.get('screen')];
  const fillsScreen = window.width === screen.width && window.height === screen.height;
  return fillsScreen ? { x: screenX, y: screenY } : { x, y };
}

// In the time since the start: the device's clock may be set back.
let lastPress: (Point & { at: number }) | undefined;

/** Told of all that comes down in the app, whatever takes it then. */
export function notePress(touch: Touch) {
  lastPress = { ...placeOf(touch), at: performance.now() };
}

/** What strays is a drag, not a press. */
export function noteMove(touch: Touch, reach = REACH) {
  if (lastPress && !isNear(lastPress, placeOf(touch), reach)) lastPress = undefined;
}

export const latestPress = (withinMs = Infinity) =>
  lastPress && performance.now() - lastPress.at < withinMs ? lastPress : undefined;
