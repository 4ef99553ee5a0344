import { onlineManager } from '@tanstack/react-query';
import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useEffectEvent, useState } from 'react';

import { onRefreshed } from '@/ui/states/pull-to-refresh';

const FIRST_PAUSE_MS = 2000;
const MAX_DOUBLINGS = 8;

/**
 * Times the further tries of what has failed: after a pause that grows each time, and at once when its
 * screen is shown or refreshed or the network returns. Nothing is asked for behind another screen.
 */
export function useFurtherTries() {
  const navigation = use(NavigationContext);
  const [{ count, isTrying }, setTries] = useState({ count: 0, isTrying: false });

  const tryAgain = useEffectEvent(() => {
    if (isTrying || !onlineManager.isOnline() || navigation?.isFocused() === false) return;
    setTries({ count: count + 1, isTrying: true });
  });

  useEffect(() => {
    if (isTrying) return;
    const pauseMs = FIRST_PAUSE_MS * 2 ** Math.min(count, MAX_DOUBLINGS);
    const timer = setTimeout(() => tryAgain(), pauseMs);
    return () => clearTimeout(timer);
  }, [count, isTrying]);

  useEffect(() => {
    const stops = [
      onlineManager.subscribe(() => tryAgain()),
      onRefreshed(() => tryAgain()),
      navigation?.addListener('focus', () => tryAgain()),
    ];
    return () => stops.forEach((stop) => stop?.());
  }, [navigation]);

  return { isTrying, fail: () => setTries({ count, isTrying: false }) };
}
