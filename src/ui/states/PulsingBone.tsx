import { useEffect } from 'react';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { useReduceMotion } from '../device';
import { Easings } from '../tokens';
import { HIGH_OPACITY, LEG_MS, LOW_OPACITY, REST_OPACITY, type PulsingBoneProps } from './pulse';

const LEG = { duration: LEG_MS, easing: Easings.inOut };

export type Pulse = SharedValue<number>;

/** An opacity that swells and fades while `isRunning`, and holds still otherwise. */
export function useSkeletonPulse(isRunning = true) {
  const reduceMotion = useReduceMotion();
  const pulse = useSharedValue(LOW_OPACITY);

  useEffect(() => {
    if (!isRunning) return;
    if (reduceMotion) {
      pulse.set(REST_OPACITY);
      return;
    }
    pulse.set(LOW_OPACITY);
    pulse.set(
      withRepeat(withSequence(withTiming(HIGH_OPACITY, LEG), withTiming(LOW_OPACITY, LEG)), -1),
    );
    return () => cancelAnimation(pulse);
  }, [isRunning, reduceMotion, pulse]);

  return pulse;
}

export function PulsingBone({ pulse, style, testID }: PulsingBoneProps<Pulse>) {
  const opacity = useAnimatedStyle(() => ({ opacity: pulse ? pulse.get() : REST_OPACITY }));
  return <Animated.View testID={testID} style={[style, opacity]} />;
}
