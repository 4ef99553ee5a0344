import type { ViewProps } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { noteMove, notePress } from '@/ui/touches';

/** Drags and scrolls take a touch away once it has gone farther; a tap may, too, but lies closer. */
const DRAG_SLOP = 6;

/** Hears of every touch: also of those in other windows, and of those that a gesture takes. */
export function GestureRoot(props: ViewProps) {
  return (
    <GestureHandlerRootView
      {...props}
      onTouchStart={({ nativeEvent }) => notePress(nativeEvent)}
      onTouchCancel={({ nativeEvent }) => noteMove(nativeEvent, DRAG_SLOP)}
    />
  );
}
