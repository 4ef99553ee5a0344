import { useEffect } from 'react';
import { View, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedProps,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';

import { useReduceMotion } from '../device';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';

// Shares of the full circle.
const GAP = 25 / 360;
const ARCS = 310 / 360;
const ITEM_MIN = 70 / 360;
const ITEM_MAX = 240 / 360;

const TURN_MS = 1300;
const BREATH_MS = 900;

/** The first arc's share of the circle; the second takes the rest but the gaps. */
function firstArc(breath: number, isStill: boolean) {
  'worklet';
  return isStill ? ARCS / 2 : ITEM_MIN + (ITEM_MAX - ITEM_MIN) * breath;
}

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

type LoaderProps = { size?: number; color?: ColorValue; style?: StyleProp<ViewStyle> };

/** A ring of two arcs that turns while the first grows and shrinks. */
export function Loader({ size = 28, color, style }: LoaderProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const reduceMotion = useReduceMotion();
  const spin = useSharedValue(0);
  const breath = useSharedValue(0);

  const strokeWidth = Math.max(2, 0.13 * size);
  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;

  useEffect(() => {
    spin.set(0);
    breath.set(0);
    if (reduceMotion) return;
    spin.set(withRepeat(withTiming(1, { duration: TURN_MS, easing: Easing.linear }), -1));
    breath.set(
      withRepeat(
        withTiming(1, { duration: BREATH_MS, easing: Easing.inOut(Easing.cubic) }),
        -1,
        true,
      ),
    );
    return () => {
      cancelAnimation(spin);
      cancelAnimation(breath);
    };
  }, [reduceMotion, spin, breath]);

  const turn = useAnimatedStyle(() => ({
    transform: [{ rotate: `${reduceMotion ? 0 : spin.get() * 360}deg` }],
  }));
  const firstDash = useAnimatedProps(() => {
    const length = firstArc(breath.get(), reduceMotion) * circumference;
    return { strokeDasharray: [length, circumference - length] };
  });
  const secondDash = useAnimatedProps(() => {
    const first = firstArc(breath.get(), reduceMotion);
    const length = (ARCS - first) * circumference;
    return {
      strokeDasharray: [length, circumference - length],
      strokeDashoffset: -(first + GAP) * circumference,
    };
  });

  const arc = {
    cx: size / 2,
    cy: size / 2,
    r: radius,
    fill: 'none',
    strokeWidth,
    strokeLinecap: 'round',
  } as const;

  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={translate('common.loading')}
      style={[{ width: size, height: size }, style]}
    >
      <Animated.View style={turn}>
        <Svg width={size} height={size}>
          <AnimatedCircle {...arc} stroke={color ?? theme.tint} animatedProps={firstDash} />
          <AnimatedCircle
            {...arc}
            stroke={color ?? theme.gold}
            strokeOpacity={color ? 0.45 : 1}
            animatedProps={secondDash}
          />
        </Svg>
      </Animated.View>
    </View>
  );
}
