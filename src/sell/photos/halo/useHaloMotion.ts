import { useIsFocused } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import {
  cancelAnimation,
  Easing,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useReduceMotion } from '@/ui/device';
import { Easings, Motion } from '@/ui/tokens';

import { AI_PHOTO_HALO_EXIT_MS, AI_PHOTO_HALO_RING_EXIT_MS, AI_PHOTO_HALO_SPIN_MS } from './halo';

function useIsInForeground() {
  const [isInForeground, setIsInForeground] = useState(AppState.currentState === 'active');
  useEffect(() => {
    const changes = AppState.addEventListener('change', (state) =>
      setIsInForeground(state === 'active'),
    );
    return () => changes.remove();
  }, []);
  return isInForeground;
}

/** Fades the halo in and out, and turns it while somebody can see it. */
export function useHaloMotion(active: boolean, onExited: () => void) {
  const isFocused = useIsFocused();
  const isInForeground = useIsInForeground();
  const reduceMotion = useReduceMotion();
  const glow = useSharedValue(0);
  const ring = useSharedValue(0);
  const degrees = useSharedValue(0);
  const isSeen = isFocused && isInForeground;

  useEffect(() => {
    if (!active) {
      const fade = (ms: number) => ({ duration: reduceMotion ? 0 : ms, easing: Easings.inOut });
      ring.set(withTiming(0, fade(AI_PHOTO_HALO_RING_EXIT_MS)));
      glow.set(
        withTiming(0, fade(AI_PHOTO_HALO_EXIT_MS), (hasEnded) => {
          if (hasEnded) scheduleOnRN(onExited);
        }),
      );
    } else if (isSeen) {
      const fade = { duration: reduceMotion ? 0 : Motion.base, easing: Easing.out(Easing.cubic) };
      const turn = { duration: AI_PHOTO_HALO_SPIN_MS, easing: Easing.linear };
      ring.set(withTiming(1, fade));
      glow.set(withTiming(1, fade));
      degrees.set(0);
      if (!reduceMotion) degrees.set(withRepeat(withTiming(360, turn), -1));
    } else {
      ring.set(0);
      glow.set(0);
    }
    return () => [glow, ring, degrees].forEach((value) => cancelAnimation(value));
  }, [active, isSeen, reduceMotion, onExited, glow, ring, degrees]);

  return { glow, ring, degrees };
}
