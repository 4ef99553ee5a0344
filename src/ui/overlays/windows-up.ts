import { useEffect } from 'react';

import { createCount } from './count';
import { swallowSecondTap } from './TapShield';

const windows = createCount();

export const useIsWindowUp = () => windows.useCount() > 0;

/** Called by every window: it comes and goes under a finger. */
export function useReportWindow(isUp: boolean) {
  useEffect(() => {
    if (!isUp) return;
    const leave = windows.enter();
    swallowSecondTap();
    return () => {
      leave();
      swallowSecondTap();
    };
  }, [isUp]);
}
