import { useEffect, useEffectEvent } from 'react';

import { useWhenBackOnline } from '@/data/useWhenBackOnline';
import { useScreenLoader } from '@/ui/states/ScreenCode';

/** Leaves the first screen time for its own data and photos. */
const HEAD_START_MS = 2000;
const REST_MS = 300;

/** Code runs as it arrives, and would make a moving list stutter. The answer cancels the wait. */
function whenNothingScrolls(task: () => void) {
  let timer: ReturnType<typeof setTimeout>;
  function cancel() {
    clearTimeout(timer);
    window.removeEventListener('scroll', wait, true);
  }
  function wait() {
    clearTimeout(timer);
    timer = setTimeout(() => {
      cancel();
      task();
    }, REST_MS);
  }
  window.addEventListener('scroll', wait, true);
  wait();
  return cancel;
}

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
    const timer = setTimeout(() => (cancel = whenNothingScrolls(() => start())), HEAD_START_MS);
    return () => cancel();
  }, [wanted.length]);
}
