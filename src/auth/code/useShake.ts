import {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { useReduceMotion } from '@/ui/device';

const OFFSETS = [-6, 6, -4, 4, 0];
const MOVE_MS = 45;

/** A shake of the head, for the view that takes the style. */
export function useShake() {
  const reduceMotion = useReduceMotion();
  const offset = useSharedValue(0);
  const style = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));

  function start() {
    if (reduceMotion) return;
    offset.set(withSequence(...OFFSETS.map((x) => withTiming(x, { duration: MOVE_MS }))));
  }

  return { style, start };
}
