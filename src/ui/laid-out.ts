import type { LayoutChangeEvent, LayoutRectangle } from 'react-native';

/** An `onLayout` that passes over a covered screen: a browser measures all of it as empty. */
export const whenLaidOut =
  (use: (layout: LayoutRectangle) => void) =>
  ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (layout.width > 0) use(layout);
  };
