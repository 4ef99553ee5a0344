import { useEffect } from 'react';
import { StyleSheet, type GestureResponderEvent } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { Springs } from '../tokens';
import { PlainPressable } from './PlainPressable';
import { FEEDBACK, type PressableProps } from './press-feedback';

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
