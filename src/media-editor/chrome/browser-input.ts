import type { ViewStyle } from 'react-native';

const inBrowser = (style: object) => (process.env.EXPO_OS === 'web' ? (style as ViewStyle) : null);

/** Shows what the mouse would do here. */
export const mouseCursor = (cursor: 'pointer' | 'crosshair' | 'grab' | 'ew-resize') =>
  inBrowser({ cursor });

/** Fingers that come down here neither scroll nor zoom the page. */
export const KEEP_TOUCHES = inBrowser({ touchAction: 'none' });

/** The browser may still scroll up and down under the finger. */
export const SHARE_TOUCHES = inBrowser({ touchAction: 'pan-y' });
