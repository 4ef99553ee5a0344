import { useEffect, useEffectEvent } from 'react';

import { useWhenBackOnline } from '@/data/useWhenBackOnline';
import { useScreenLoader } from '@/ui/states/ScreenCode';

/** Leaves the first screen time for its own data and photos. */
const HEAD_START_MS = 2000;
const REST_MS = 300;

const sleep = (ms: number) => new Promise((wake) => setTimeout(wake, ms));

/** Code runs as it arrives, and would make a moving list stutter. */
async function oneByOneAtRest(tasks: (() => Promise<unknown> | undefined)[]) {
  let movedAt = Date.now();
  const noteMove = () => (movedAt = Date.now());
  window.addEventListener('scroll', noteMove, true);
  for (const task of tasks) {
    while (Date.now() - movedAt < REST_MS) await sleep(REST_MS);
    await task()?.catch(() => {});
  }
  window.removeEventListener('scroll', noteMove, true);
}

/** In a browser, fetches code that must be there when it is needed: screens of this navigator, or any other. */
export function useFetchAhead(wanted: readonly (string | (() => Promise<unknown>))[]) {
  const loadScreen = useScreenLoader();

  function fetchAll() {
    if (process.env.EXPO_OS !== 'web') return;
    void oneByOneAtRest(
      wanted.map((each) => (typeof each === 'string' ? () => loadScreen(each) : each)),
    );
  }

  useWhenBackOnline(true, fetchAll);
  const start = useEffectEvent(fetchAll);
  useEffect(() => {
    const timer = setTimeout(() => start(), HEAD_START_MS);
    return () => clearTimeout(timer);
  }, [wanted.length]);
}
