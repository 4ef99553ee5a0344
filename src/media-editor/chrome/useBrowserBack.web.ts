import { useEffect, useEffectEvent } from 'react';

import { historyIndex, popGate } from '@/ui/overlays/pop-gate';

/** Gives the browser's back button to the editor, and keeps the screen beneath where it is. */
export function useBrowserBack(enabled: boolean, onBack: () => void) {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!enabled) return;
    const heldIndex = historyIndex();
    let isReturning = false;
    popGate.holdAbove = (event) => {
      event.stopImmediatePropagation();
      const index = historyIndex();
      const isKnown = index !== undefined && heldIndex !== undefined;
      const steps = isKnown ? heldIndex - index : Number(!isReturning);
      isReturning = steps !== 0;
      if (isReturning) window.history.go(steps);
      else goBack();
    };
    return () => {
      popGate.holdAbove = null;
    };
  }, [enabled]);
}
