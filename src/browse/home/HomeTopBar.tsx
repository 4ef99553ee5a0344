import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  clamp,
  interpolate,
  useAnimatedStyle,
  useDerivedValue,
  type SharedValue,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { whenLaidOut } from '@/ui/laid-out';
import { useTheme } from '@/ui/theme';
import { Control, IconKey, Layout, Space } from '@/ui/tokens';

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
      onLayout={whenLaidOut(({ height }) => onHeight(Math.max(0, height - top)))}
      style={[styles.bar, { paddingTop: top }]}
    >
      <View onLayout={whenLaidOut(({ height }) => setRange(height))} style={styles.clip}>
        <Animated.View style={[styles.brandRow, brandStyle]}>{brand}</Animated.View>
      </View>
      <Animated.View style={[styles.searchRow, searchStyle]}>
        <Animated.View
          style={[
            styles.backdrop,
            { borderColor: theme.border, backgroundColor: theme.background },
            backdropStyle,
          ]}
        />
        {search}
      </Animated.View>
    </View>
  );
}

// The web knows "box-none" only from a style sheet.
const styles = StyleSheet.create({
  bar: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1, pointerEvents: 'box-none' },
  clip: { overflow: 'hidden', pointerEvents: 'box-none' },
  brandRow: {
    ...Layout.rowBetween,
    paddingHorizontal: Space.lg,
    paddingTop: Space.md,
    paddingBottom: Space.sm,
    pointerEvents: 'box-none',
  },
  searchRow: {
    paddingHorizontal: Space.lg,
    paddingTop: Space.sm,
    paddingBottom: Space.md,
    pointerEvents: 'box-none',
  },
  backdrop: { ...Layout.fill, top: -BACKDROP_REACH, borderBottomWidth: 1, pointerEvents: 'none' },
});
