import type { ViewProps } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { noteMove, notePress } from '@/ui/touches';

/**
 * A drag takes a touch away once it has gone farther; a tap may, too, but lies closer. Android's gestures
 * name the window's corner instead of the place.
 */
const DRAG_SLOP = 6;

/** Hears of every touch: also of those in other windows, and of those that a gesture takes. */
export function GestureRoot(props: ViewProps) {
  return (
    <GestureHandlerRootView
      {...props}
      onTouchStart={({ nativeEvent }) => notePress(nativeEvent)}
      // On iOS a scroll leaves its touch to the end.
      onTouchEnd={({ nativeEvent }) => noteMove(nativeEvent)}
      onTouchCancel={({ nativeEvent }) => noteMove(nativeEvent, DRAG_SLOP)}
    />
  );
}
