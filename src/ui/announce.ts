import { AccessibilityInfo } from 'react-native';

/** Has a screen reader say what isn't shown. */
export const announce = (text: string) =>
  AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
