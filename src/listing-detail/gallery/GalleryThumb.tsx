import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';

import { Photo } from '@/data/media/Photo';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Easings, Layout, Motion, Radius } from '@/ui/tokens';

const CHANGE = { duration: Motion.quick, easing: Easings.inOut };

type GalleryThumbProps = {
  path: string;
  size: number;
  selected: boolean;
  onPress: () => void;
  accessibilityLabel: string;
  onLost: (path: string) => void;
  /** How many further photos it stands for. */
  overflowCount?: number;
};

export function GalleryThumb({
  path,
  size,
  selected,
  onLost,
  overflowCount,
  ...press
}: GalleryThumbProps) {
  const theme = useTheme();
  const borderColor = selected ? theme.tint : theme.border;
  const border = useAnimatedStyle(() => ({ borderColor: withTiming(borderColor, CHANGE) }));

  return (
    <Pressable
      {...press}
      accessibilityRole="button"
      accessibilityState={{ selected }}
      aria-pressed={overflowCount ? undefined : selected}
      feedback="fade"
      style={{ flexShrink: 0, borderRadius: Radius.sm }}
    >
      <Animated.View
        style={[
          {
            width: size,
            height: size,
            overflow: 'hidden',
            borderWidth: 1.5,
            borderRadius: Radius.sm,
            backgroundColor: theme.photoWell,
          },
          border,
        ]}
      >
        <Photo
          path={path}
          displayWidth={size}
          onError={() => onLost(path)}
          style={StyleSheet.absoluteFill}
        />
        {overflowCount !== undefined && (
          <View style={[Layout.fillCentered, { backgroundColor: theme.overlay }]}>
            <Text rung="bodyLarge" weight="heavy" color="onOverlay" scale="chrome">
              {`+${overflowCount}`}
            </Text>
          </View>
        )}
      </Animated.View>
    </Pressable>
  );
}
