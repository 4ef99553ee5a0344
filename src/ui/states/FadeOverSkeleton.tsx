import { useEffect, useState, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useTheme } from '../theme';
import { Layout, Motion } from '../tokens';

type FadeOverSkeletonProps = {
  skeleton: ReactNode;
  /** Nothing while it loads. */
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
};

/** Content that takes the place of its skeleton, which lies below it until it has faded in. */
export function FadeOverSkeleton({
  skeleton,
  children,
  style,
  contentStyle,
}: FadeOverSkeletonProps) {
  const { background } = useTheme();
  const isLoaded = Boolean(children);
  const [isCovered, setIsCovered] = useState(isLoaded);
  if (isCovered && !isLoaded) setIsCovered(false);

  const opacity = useSharedValue(0);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  useEffect(() => {
    if (!isLoaded) {
      opacity.set(0);
      return;
    }
    opacity.set(
      withTiming(1, { duration: Motion.base }, (isFinished) => {
        if (isFinished) scheduleOnRN(setIsCovered, true);
      }),
    );
  }, [isLoaded, opacity]);

  return (
    <View style={style}>
      {!isCovered && (
        <View aria-hidden={isLoaded} style={isLoaded && [Layout.fill, { overflow: 'hidden' }]}>
          {skeleton}
        </View>
      )}
      {isLoaded && (
        <Animated.View style={[contentStyle, { backgroundColor: background }, fade]}>
          {children}
        </Animated.View>
      )}
    </View>
  );
}
