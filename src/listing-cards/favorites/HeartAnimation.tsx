import { useEffect } from 'react';
import { View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { Icon } from '@/ui/controls/Icon';
import { useTheme } from '@/ui/theme';
import { Easings, IconSize } from '@/ui/tokens';

import { FavoriteBurst } from './FavoriteBurst';

const BURST = { duration: 520, easing: Easings.enter };

const favorited = () =>
  withSequence(
    withTiming(0.35, { duration: 80, easing: Easings.exit }),
    withDelay(35, withTiming(1.18, { duration: 190, easing: Easings.overshoot })),
    withTiming(1, { duration: 100, easing: Easings.enter }),
  );

const unfavorited = () =>
  withSequence(
    withTiming(0.84, { duration: 80, easing: Easings.enter }),
    withTiming(1, { duration: 130, easing: Easings.overshoot }),
  );

type HeartAnimationProps = {
  /** What the press asked for; decides how the heart moves. */
  isFavoriting: boolean;
  isFavorited: boolean;
  size: keyof typeof IconSize;
  color: string;
};

/** The heart as it answers a press. It plays once, from the moment it is drawn. */
export function HeartAnimation({ isFavoriting, isFavorited, size, color }: HeartAnimationProps) {
  const theme = useTheme();
  const scale = useSharedValue(1);
  const progress = useSharedValue(0);

  useEffect(() => {
    scale.set(isFavoriting ? favorited() : unfavorited());
    if (isFavoriting) progress.set(withTiming(1, BURST));
  }, [isFavoriting, scale, progress]);

  const pulse = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));

  return (
    <View>
      <FavoriteBurst
        progress={progress}
        iconSize={IconSize[size]}
        primaryColor={theme.tint}
        secondaryColor={theme.gold}
        softColor={theme.tintSoft}
      />
      <Animated.View style={pulse}>
        <Icon name={isFavorited ? 'heart' : 'heart-outline'} size={size} color={color} />
      </Animated.View>
    </View>
  );
}
