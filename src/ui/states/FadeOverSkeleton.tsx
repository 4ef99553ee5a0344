import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { useDebounced } from '../device';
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
  const hasFadedIn = useDebounced(isLoaded, Motion.base);
  return (
    <View style={style}>
      {!(isLoaded && hasFadedIn) && (
        <View aria-hidden={isLoaded} style={isLoaded && [Layout.fill, { overflow: 'hidden' }]}>
          {skeleton}
        </View>
      )}
      {isLoaded && (
        <Animated.View
          entering={FadeIn.duration(Motion.base)}
          style={[contentStyle, { backgroundColor: background }]}
        >
          {children}
        </Animated.View>
      )}
    </View>
  );
}
