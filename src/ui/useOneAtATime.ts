import { useRef } from 'react';

import { swallowSecondTap } from './overlays/TapShield';

/**
 * Skips an action while the one before runs: a double tap comes sooner than the busy button is drawn.
 * For a moment after the start and the end, nothing takes taps in that place: something new may have
 * moved under the finger. `restMs` lengthens the second.
 */
export function useOneAtATime(restMs?: number) {
  const isRunning = useRef(false);
  return (act: () => Promise<unknown>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    swallowSecondTap();
    void act().finally(() => {
      isRunning.current = false;
      swallowSecondTap(restMs);
    });
  };
}
