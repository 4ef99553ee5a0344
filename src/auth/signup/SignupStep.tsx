import { useFocusEffect } from 'expo-router';
import type { ComponentProps } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useReduceMotion } from '@/ui/device';
import { Easings, Motion, Space } from '@/ui/tokens';

import { FormPage } from '../form/FormPage';
import { useSignupProgress } from './SignupProgress';
import { StepDots } from './StepDots';

const SLIDE = 28;
const ENTRANCE = { duration: Motion.base, easing: Easings.enter };

type SignupStepProps = ComponentProps<typeof FormPage> & { step: number };

/** The page of one step of the sign-up; its body slides in from where the person comes from. */
export function SignupStep({ step, account, children }: SignupStepProps) {
  const reduceMotion = useReduceMotion();
  const directionTo = useSignupProgress()?.directionTo;
  const offset = useSharedValue(0);
  const opacity = useSharedValue(directionTo ? 0 : 1);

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
    <FormPage account={account}>
      <StepDots step={step} />
      <Animated.View style={[{ gap: Space.lg }, entrance]}>{children}</Animated.View>
    </FormPage>
  );
}
