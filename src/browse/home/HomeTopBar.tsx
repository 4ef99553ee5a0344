import { useState, type ReactNode } from 'react';
import { View } from 'react-native';
import Animated, {
  clamp,
  interpolate,
  useAnimatedStyle,
  useDerivedValue,
  type SharedValue,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTheme } from '@/ui/theme';
import { Control, IconKey, Space } from '@/ui/tokens';

/** Height of both rows below the status bar, until it has been measured. */
export const HOME_TOP_BAR_ESTIMATE =
  Space.md + IconKey.target + Space.sm + (Space.sm + Control.md + Space.md);

/** Over which parts of the way the brand row fades out and the backdrop fades in. */
const BRAND_FADE = [0.1, 0.5];
const BACKDROP_FADE = [0.45, 1];
const BACKDROP_REACH = 400;

type HomeTopBarProps = {
  scrollOffset: SharedValue<number>;
  brand: ReactNode;
  search: ReactNode;
  /** Reports the height below the status bar. */
  onHeight: (height: number) => void;
};

/** The brand row scrolls away with the content; the search row stays at the top. */
export function HomeTopBar({ scrollOffset, brand, search, onHeight }: HomeTopBarProps) {
  const theme = useTheme();
  const { top } = useSafeAreaInsets();
  const [range, setRange] = useState(0);

  const travel = useDerivedValue(() => clamp(scrollOffset.get(), 0, range));
  const progress = useDerivedValue(() => (range > 0 ? travel.get() / range : 0));

  const brandStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), BRAND_FADE, [1, 0], 'clamp'),
    transform: [{ translateY: -travel.get() }],
  }));
  const searchStyle = useAnimatedStyle(() => ({ transform: [{ translateY: -travel.get() }] }));
  const backdropStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), BACKDROP_FADE, [0, 1], 'clamp'),
  }));

  return (
    <View
      onLayout={({ nativeEvent }) => onHeight(Math.max(0, nativeEvent.layout.height - top))}
      style={{
        position: 'absolute',
        top: 0,
        left: 0,
        right: 0,
        paddingTop: top,
        pointerEvents: 'box-none',
      }}
    >
      <View
        onLayout={({ nativeEvent }) => setRange(nativeEvent.layout.height)}
        style={{ overflow: 'hidden', pointerEvents: 'box-none' }}
      >
        <Animated.View
          style={[
            {
              flexDirection: 'row',
              alignItems: 'center',
              justifyContent: 'space-between',
              paddingHorizontal: Space.lg,
              paddingTop: Space.md,
              paddingBottom: Space.sm,
              pointerEvents: 'box-none',
            },
            brandStyle,
          ]}
        >
          {brand}
        </Animated.View>
      </View>
      <Animated.View
        style={[
          {
            paddingHorizontal: Space.lg,
            paddingTop: Space.sm,
            paddingBottom: Space.md,
            pointerEvents: 'box-none',
          },
          searchStyle,
        ]}
      >
        <Animated.View
          style={[
            {
              position: 'absolute',
              top: -BACKDROP_REACH,
              left: 0,
              right: 0,
              bottom: 0,
              borderBottomWidth: 1,
              borderColor: theme.border,
              backgroundColor: theme.background,
              pointerEvents: 'none',
            },
            backdropStyle,
          ]}
        />
        {search}
      </Animated.View>
    </View>
  );
}
