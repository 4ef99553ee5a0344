import { useEffect, useEffectEvent } from 'react';

import { makeBackCatchable, popGate } from './pop-gate';

/** Gives the browser's back button to a window, and keeps the screen beneath where it is. */
export function useBrowserBack(isUp: boolean, onBack: () => void) {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!isUp) return;
    makeBackCatchable();
    const own = () => goBack();
    popGate.windows.push(own);
    return () => {
      popGate.windows = popGate.windows.filter((other) => other !== own);
    };
  }, [isUp]);
}
