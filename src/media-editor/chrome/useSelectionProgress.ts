import { useEffect } from 'react';
import { Easing, useSharedValue, withTiming } from 'react-native-reanimated';

import { Motion } from '@/ui/tokens';

const CHANGE = { duration: Motion.quick, easing: Easing.out(Easing.cubic) };

/** Runs from 0 (not selected) to 1 (selected); starts where it is, without running. */
export function useSelectionProgress(selected: boolean) {
  const progress = useSharedValue(selected ? 1 : 0);
  useEffect(() => {
    progress.set(withTiming(selected ? 1 : 0, CHANGE));
  }, [selected, progress]);
  return progress;
}
