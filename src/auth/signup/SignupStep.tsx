import { useFocusEffect } from 'expo-router';
import type { ReactNode } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useReduceMotion } from '@/ui/device';
import { Easings, Motion, Space } from '@/ui/tokens';

import { FormPage } from '../FormPage';
import { useSignupProgress } from './SignupProgress';
import { StepDots } from './StepDots';

const SLIDE = 28;
const ENTRANCE = { duration: Motion.base, easing: Easings.enter };

/** The page of one step of the sign-up; its body slides in from where the person comes from. */
export function SignupStep({ step, children }: { step: number; children: ReactNode }) {
  const reduceMotion = useReduceMotion();
  const directionTo = useSignupProgress()?.directionTo;
  const offset = useSharedValue(0);
  const opacity = useSharedValue(1);

  useFocusEffect(() => {
    const isStill = reduceMotion || !directionTo;
    offset.set(isStill ? 0 : directionTo(step) * SLIDE);
    opacity.set(isStill ? 1 : 0);
    if (isStill) return;
    offset.set(withTiming(0, ENTRANCE));
    opacity.set(withTiming(1, ENTRANCE));
  });

  const entrance = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateX: offset.get() }],
  }));

  return (
    <FormPage>
      <StepDots step={step} />
      <Animated.View style={[{ gap: Space.lg }, entrance]}>{children}</Animated.View>
    </FormPage>
  );
}
