import { onlineManager } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';

/** Tries again when the network returns, for what the cache doesn't read again by itself. */
export function useWhenBackOnline(hasFailed: boolean, tryAgain: () => void) {
  const retry = useEffectEvent(tryAgain);
  useEffect(() => {
    if (!hasFailed) return;
    return onlineManager.subscribe((isOnline) => {
      if (isOnline) retry();
    });
  }, [hasFailed]);
}
