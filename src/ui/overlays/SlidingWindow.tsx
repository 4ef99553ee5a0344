import { useEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Easings, Motion } from '../tokens';
import { PlatformWindow, type PlatformWindowProps } from './PlatformWindow';

const SLIDE = { duration: Motion.gentle, easing: Easings.enter };

/** A window that slides in over the whole screen. */
export function SlidingWindow({ children, ...window }: PlatformWindowProps) {
  const offset = useSharedValue(useWindowDimensions().height);
  useEffect(() => offset.set(withTiming(0, SLIDE)), [offset]);
  const slide = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <PlatformWindow {...window}>
      <Animated.View style={[{ flex: 1 }, slide]}>{children}</Animated.View>
    </PlatformWindow>
  );
}
