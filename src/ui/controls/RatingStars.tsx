import { useState } from 'react';
import { View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withSpring,
  type SharedValue,
} from 'react-native-reanimated';

import { useReduceMotion } from '../device';
import { useTranslate } from '../i18n';
import { oneElement } from '../one-element';
import { useTheme } from '../theme';
import { Space, Springs, type IconSize } from '../tokens';
import { Icon } from './Icon';
import { PlainPressable } from './PlainPressable';

const STARS = [1, 2, 3, 4, 5];
const EMPTY_OPACITY = 0.75;

type StarProps = { isFull: boolean; size: keyof typeof IconSize };

function Star({ isFull, size }: StarProps) {
  const theme = useTheme();
  return (
    <Icon
      name={isFull ? 'star' : 'star-outline'}
      size={size}
      color={isFull ? theme.gold : theme.textPlaceholder}
      style={!isFull && { opacity: EMPTY_OPACITY }}
    />
  );
}

type RatingStarsProps = { rating: number; size?: keyof typeof IconSize };

/** A rating as five stars. A started star stays empty: 4.9 fills four. */
export function RatingStars({ rating, size = 'sm' }: RatingStarsProps) {
  const { translate } = useTranslate();
  const stars = STARS.filter((star) => rating >= star).length;
  return (
    <View
      {...oneElement(translate('reviews.stars', { stars }))}
      style={{ flexDirection: 'row', gap: Space.hair }}
    >
      {STARS.map((star) => (
        <Star key={star} isFull={stars >= star} size={size} />
      ))}
    </View>
  );
}

/** Keeps its animated style throughout: taking one off would leave the star at its last size. */
function BouncingStar({ isFull, scale }: { isFull: boolean; scale?: SharedValue<number> }) {
  const bounce = useAnimatedStyle(() => ({ transform: [{ scale: scale?.get() ?? 1 }] }));
  return (
    <Animated.View style={bounce}>
      <Star isFull={isFull} size="xl" />
    </Animated.View>
  );
}

type RatingInputProps = {
  /** 0 while none is chosen. */
  value: number;
  onChange: (rating: number) => void;
  disabled?: boolean;
};

export function RatingInput({ value, onChange, disabled = false }: RatingInputProps) {
  const { translate } = useTranslate();
  const reduceMotion = useReduceMotion();
  const [bouncingStar, setBouncingStar] = useState<number>();
  const scale = useSharedValue(1);

  function choose(star: number) {
    onChange(star);
    if (reduceMotion) return;
    setBouncingStar(star);
    scale.set(1);
    scale.set(withSequence(withSpring(1.25, Springs.pop), withSpring(1, Springs.pop)));
  }

  return (
    <View style={{ flexDirection: 'row', gap: Space.sm }}>
      {STARS.map((star) => (
        <PlainPressable
          key={star}
          accessibilityRole="button"
          accessibilityLabel={translate('reviews.stars', { stars: star })}
          accessibilityState={{ selected: star === value }}
          aria-pressed={star === value}
          disabled={disabled}
          hitSlop={Space.sm}
          onPress={() => choose(star)}
          style={({ pressed }) => ({
            width: 40,
            height: 40,
            alignItems: 'center',
            justifyContent: 'center',
            opacity: pressed || disabled ? 0.6 : 1,
          })}
        >
          <BouncingStar isFull={value >= star} scale={star === bouncingStar ? scale : undefined} />
        </PlainPressable>
      ))}
    </View>
  );
}
