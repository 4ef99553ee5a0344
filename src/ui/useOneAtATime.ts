import { useRef } from 'react';

import { SECOND_TAP_MS, swallowMoreTaps, swallowSecondTap } from './overlays/TapShield';
import { latestPress } from './touches';

/** What begins later than this after a press was begun by a key. */
const PRESS_MS = 1000;

/**
 * Skips an action while the one before runs: a double tap comes sooner than the busy button is drawn.
 * For a moment after the start and the end, nothing takes taps in that place: something new may have
 * moved under the finger. `restMs` lengthens the second.
 */
export function useOneAtATime(restMs = SECOND_TAP_MS) {
  const isRunning = useRef(false);
  return (act: () => Promise<unknown>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    const isPressed = latestPress(PRESS_MS) !== undefined;
    if (isPressed) swallowSecondTap(SECOND_TAP_MS);
    void act().finally(() => {
      isRunning.current = false;
      if (isPressed) swallowMoreTaps(restMs);
    });
  };
}
