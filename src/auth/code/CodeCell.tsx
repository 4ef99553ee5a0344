import { useEffect } from 'react';
import Animated, {
  cancelAnimation,
  interpolate,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Easings, Radius } from '@/ui/tokens';

const DIGIT_RISE = 20;
const RISE = { damping: 15, stiffness: 220, mass: 0.6 };
const SUCCESS_MS = 260;
const BLINK_MS = 650;

type CodeCellProps = {
  /** One digit, or empty. */
  char: string;
  active: boolean;
  error: boolean;
  success: boolean;
  reduceMotion: boolean;
};

export function CodeCell({ char, active, error, success, reduceMotion }: CodeCellProps) {
  const theme = useTheme();
  const isFilled = char !== '';
  const entry = useSharedValue(isFilled ? 1 : 0);
  const approval = useSharedValue(success ? 1 : 0);

  useEffect(() => {
    entry.set(isFilled && !reduceMotion ? withSpring(1, RISE) : Number(isFilled));
  }, [isFilled, reduceMotion, entry]);

  useEffect(() => {
    const end = Number(success);
    approval.set(reduceMotion ? end : withTiming(end, { duration: SUCCESS_MS }));
  }, [success, reduceMotion, approval]);

  let restBorder = active ? theme.tint : theme.border;
  if (error) restBorder = theme.danger;
  const borders = [restBorder, theme.success];
  const fills = [theme.surface, theme.sageSoft];

  const box = useAnimatedStyle(() => ({
    borderColor: interpolateColor(approval.get(), [0, 1], borders),
    backgroundColor: interpolateColor(approval.get(), [0, 1], fills),
  }));
  const digit = useAnimatedStyle(() => ({
    opacity: interpolate(entry.get(), [0, 0.5], [0, 1], 'clamp'),
    transform: [{ translateY: (1 - entry.get()) * DIGIT_RISE }],
  }));

  return (
    <Animated.View
      style={[
        {
          width: 46,
          flexShrink: 1,
          height: 56,
          alignItems: 'center',
          justifyContent: 'center',
          overflow: 'hidden',
          borderWidth: 1,
          borderRadius: Radius.md,
        },
        active && !error && !success && { boxShadow: `0px 0px 4px ${theme.tint}1F` },
        box,
      ]}
    >
      {isFilled && (
        <Animated.View style={digit}>
          <Text rung="title" weight="bold" scale="form">
            {char}
          </Text>
        </Animated.View>
      )}
      {active && !isFilled && !reduceMotion && <Caret />}
    </Animated.View>
  );
}

function Caret() {
  const { tint } = useTheme();
  const opacity = useSharedValue(1);

  useEffect(() => {
    const fade = withTiming(0.15, { duration: BLINK_MS, easing: Easings.inOut });
    opacity.set(withRepeat(fade, -1, true));
    return () => cancelAnimation(opacity);
  }, [opacity]);

  const blink = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View
      style={[{ width: 2, height: 24, borderRadius: 1, backgroundColor: tint }, blink]}
    />
  );
}
