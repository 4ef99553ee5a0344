import { useEffect, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Easings } from '@/ui/tokens';

const ENTRANCE = { duration: 220, easing: Easings.enter };

type EntranceProps = { slide?: number; style?: StyleProp<ViewStyle>; children: ReactNode };

/** Fades its content in while it slides down into place; under reduced motion it is simply there. */
export function Entrance({ slide = 0, style, children }: EntranceProps) {
  const progress = useSharedValue(0);
  useEffect(() => progress.set(withTiming(1, ENTRANCE)), [progress]);
  const motion = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateY: (progress.get() - 1) * slide }],
  }));
  return <Animated.View style={[style, motion]}>{children}</Animated.View>;
}
