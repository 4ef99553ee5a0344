import { useEffect } from 'react';

import { Motion } from '../tokens';
import { createCount } from './count';
import { swallowSecondTap } from './TapShield';

const windows = createCount();

export const useIsWindowUp = () => windows.useCount() > 0;

/** Called by every window. It comes and goes under a finger, but in view: one may soon tap again. */
export function useReportWindow(isUp: boolean) {
  useEffect(() => {
    if (!isUp) return;
    const leave = windows.enter();
    swallowSecondTap(Motion.gentle);
    return () => {
      leave();
      swallowSecondTap(Motion.gentle);
    };
  }, [isUp]);
}
