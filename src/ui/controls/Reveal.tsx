import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { FadeInDown } from 'react-native-reanimated';

import { Easings, Motion } from '../tokens';

const STAGGER_MS = 90;

type RevealProps = {
  children?: ReactNode;
  /** Position in a group whose members enter one after the other. */
  index?: number;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** Fades its content in and lets it rise into place, once. */
export function Reveal({ children, index = 0, style, testID }: RevealProps) {
  return (
    <Animated.View
      entering={FadeInDown.duration(Motion.base)
        .easing(Easings.enter)
        .delay(index * STAGGER_MS)}
      style={style}
      testID={testID}
    >
      {children}
    </Animated.View>
  );
}
