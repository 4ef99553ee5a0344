import { useEffect, useEffectEvent } from 'react';

import { useWhenBackOnline } from '@/data/useWhenBackOnline';
import { whenIdle } from '@/data/when-idle';
import { useScreenLoader } from '@/ui/states/ScreenCode';

/** Leaves the first screen time for its own data and photos. */
const HEAD_START_MS = 2000;

/** In a browser, fetches code that must be there when it is needed: screens of this navigator, or any other. */
export function useFetchAhead(wanted: readonly (string | (() => Promise<unknown>))[]) {
  const loadScreen = useScreenLoader();

  async function fetchAll() {
    if (process.env.EXPO_OS !== 'web') return;
    for (const each of wanted) {
      await (typeof each === 'string' ? loadScreen(each) : each())?.catch(() => {});
    }
  }

  useWhenBackOnline(true, () => void fetchAll());
  const start = useEffectEvent(() => void fetchAll());
  useEffect(() => {
    if (process.env.EXPO_OS !== 'web') return;
    let cancel = () => clearTimeout(timer);
    const timer = setTimeout(() => (cancel = whenIdle(() => start())), HEAD_START_MS);
    return () => cancel();
  }, [wanted.length]);
}
