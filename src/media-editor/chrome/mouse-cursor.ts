import type { ViewStyle } from 'react-native';

/** Shows what the mouse would do here. Only browsers know these shapes. */
export function mouseCursor(cursor: 'pointer' | 'crosshair' | 'grab' | 'ew-resize') {
  return process.env.EXPO_OS === 'web' ? ({ cursor } as ViewStyle) : null;
}
