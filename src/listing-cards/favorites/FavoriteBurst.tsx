import { View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { Layout, Radius } from '@/ui/tokens';

const SPARK_ANGLES = [-90, -30, 30, 90, 150, 210];

type BurstProps = {
  /** From 0 to 1. */
  progress: SharedValue<number>;
  /** Width of the heart that bursts. */
  iconSize: number;
  primaryColor: string;
  secondaryColor: string;
  softColor: string;
};

function Halo({ progress, iconSize, secondaryColor, softColor }: BurstProps) {
  const diameter = 1.65 * iconSize;
  const swell = useAnimatedStyle(() => {
    const p = progress.get();
    return {
      opacity: interpolate(p, [0, 0.08, 0.45, 0.72], [0, 0.9, 0.45, 0], 'clamp'),
      transform: [{ scale: interpolate(p, [0, 0.48, 0.72], [0.2, 1, 1.35], 'clamp') }],
    };
  });
  return (
    <Animated.View
      style={[
        {
          position: 'absolute',
          width: diameter,
          height: diameter,
          borderRadius: Radius.pill,
          borderWidth: 2,
          borderColor: secondaryColor,
          backgroundColor: softColor,
        },
        swell,
      ]}
    />
  );
}

type SparkProps = { index: number; progress: SharedValue<number>; iconSize: number; color: string };

function Spark({ index, progress, iconSize, color }: SparkProps) {
  const angle = SPARK_ANGLES[index]!;
  const isLong = index % 2 === 0;
  const travel = (isLong ? 1.18 : 1.02) * iconSize;
  const x = Math.cos((angle * Math.PI) / 180);
  const y = Math.sin((angle * Math.PI) / 180);

  const flight = useAnimatedStyle(() => {
    const p = progress.get();
    const distance = interpolate(p, [0, 0.16, 1], [0, 5, travel], 'clamp');
    return {
      opacity: interpolate(p, [0, 0.16, 0.7, 1], [0, 1, 0.75, 0], 'clamp'),
      transform: [
        { translateX: x * distance },
        { translateY: y * distance },
        { rotate: `${angle + 90}deg` },
        { scale: interpolate(p, [0, 0.2, 0.72, 1], [0.2, 1, 0.8, 0.2], 'clamp') },
      ],
    };
  });
  return (
    <Animated.View
      style={[
        {
          position: 'absolute',
          width: 3,
          height: isLong ? 6 : 4,
          borderRadius: 2,
          backgroundColor: color,
        },
        flight,
      ]}
    />
  );
}

/** Sparks that fly out from behind a heart. */
export function FavoriteBurst(props: BurstProps) {
  const { progress, iconSize, primaryColor, secondaryColor } = props;
  return (
    <View style={[Layout.fillCentered, { pointerEvents: 'none' }]}>
      <Halo {...props} />
      {SPARK_ANGLES.map((angle, index) => (
        <Spark
          key={angle}
          index={index}
          progress={progress}
          iconSize={iconSize}
          color={index % 3 === 0 ? secondaryColor : primaryColor}
        />
      ))}
    </View>
  );
}
