import { useEffect, type Ref } from 'react';
import {
  StyleSheet,
  type GestureResponderEvent,
  type PressableProps as PlatformPressableProps,
  type StyleProp,
  type View,
  type ViewStyle,
} from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { PressedOpacity, PressScale, Springs } from '../tokens';
import { PlainPressable } from './PlainPressable';

const FEEDBACK = {
  control: { opacity: PressedOpacity.control, scale: PressScale.control },
  surface: { opacity: PressedOpacity.surface, scale: PressScale.surface },
  accent: { opacity: PressedOpacity.control, scale: PressScale.accent },
  fade: { opacity: PressedOpacity.surface, scale: 1 },
  none: { opacity: 1, scale: 1 },
} as const;

export type PressFeedback = keyof typeof FEEDBACK;

type PressableProps = Omit<PlatformPressableProps, 'style'> & {
  ref?: Ref<View>;
  feedback?: PressFeedback;
  style?: StyleProp<ViewStyle>;
};

const AnimatedPressable = Animated.createAnimatedComponent(PlainPressable);

/** A surface that dims and shrinks a little under the finger. */
export function Pressable({
  feedback = 'control',
  disabled,
  onPressIn,
  onPressOut,
  style,
  ...rest
}: PressableProps) {
  const pressProgress = useSharedValue(0);
  const isInert = Boolean(disabled) || feedback === 'none';
  const pressed = FEEDBACK[feedback];
  const { opacity = 1, transform = [] } = StyleSheet.flatten(style) ?? {};

  // Taking an animated style off a view leaves its last values behind, so an inert surface keeps it
  // and is given its own look through it.
  const feedbackStyle = useAnimatedStyle(() =>
    isInert
      ? { opacity, transform }
      : {
          opacity: 1 - pressProgress.get() * (1 - pressed.opacity),
          transform: [{ scale: 1 - pressProgress.get() * (1 - pressed.scale) }],
        },
  );

  // A surface that is switched off under the finger may never hear of the release.
  useEffect(() => {
    if (isInert) pressProgress.set(0);
  }, [isInert, pressProgress]);

  function handlePressIn(event: GestureResponderEvent) {
    if (!isInert) pressProgress.set(withSpring(1, Springs.press));
    onPressIn?.(event);
  }

  function handlePressOut(event: GestureResponderEvent) {
    if (!isInert) pressProgress.set(withSpring(0, Springs.press));
    onPressOut?.(event);
  }

  return (
    <AnimatedPressable
      {...rest}
      disabled={disabled}
      onPressIn={handlePressIn}
      onPressOut={handlePressOut}
      style={[style, feedbackStyle]}
    />
  );
}
