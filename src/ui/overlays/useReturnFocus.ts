import { useEffect, useState } from 'react';

const IS_WEB = process.env.EXPO_OS === 'web';

// For each window that is up: what had the focus before it, then what had it before the window below.
let chains: HTMLElement[][] = [];

function focusBefore() {
  const focused = IS_WEB ? (document.activeElement as HTMLElement | null) : null;
  return [...(focused ? [focused] : []), ...(chains.at(-1) ?? [])];
}

/**
 * In the browser, gives the focus back to what had it before this window came up. The platform's
 * own modal does so too, but loses track when a field in the window takes the focus by itself.
 */
export function useReturnFocus() {
  const [chain] = useState(focusBefore);

  useEffect(() => {
    if (!IS_WEB) return;
    chains = [...chains, chain];
    return () => {
      chains = chains.filter((other) => other !== chain);
      const isLost = !document.activeElement || document.activeElement === document.body;
      if (isLost) chain.find((element) => element.isConnected)?.focus();
    };
  }, [chain]);
}
