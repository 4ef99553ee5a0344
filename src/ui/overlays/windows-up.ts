import { useEffect, useLayoutEffect, useReducer } from 'react';

import { latestPress } from '../touches';
import { createCount } from './count';
import { SECOND_TAP_MS, swallowSecondTap } from './TapShield';

const windows = createCount();

export const useIsWindowUp = () => windows.useCount() > 0;

/** Called by every window: it comes and goes under a finger. */
export function useReportWindow(isUp: boolean) {
  useEffect(() => {
    if (!isUp) return;
    const leave = windows.enter();
    swallowSecondTap(SECOND_TAP_MS);
    return () => {
      leave();
      // What closes by itself may do so just as somebody who waits for it taps again.
      swallowSecondTap(latestPress(SECOND_TAP_MS) ? 0 : SECOND_TAP_MS);
    };
  }, [isUp]);
}

/**
 * Whether the part of a screen that a window belongs to is kept hidden. What is hidden follows
 * nothing, but its windows, layers of their own, would stay up and take the taps.
 */
export function useIsKeptHidden() {
  const [isHidden, note] = useReducer((_: boolean, next: boolean) => next, false);
  useLayoutEffect(() => {
    note(false);
    return () => note(true);
  }, []);
  return isHidden;
}
