import { useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';

const REST_MS = 120;
const TOUCHES = ['touchstart', 'wheel', 'keydown'];

type ScrollEvents = {
  /** A finger, wheel or key has come to the scroll view. */
  onTouched: () => void;
  onRest: (x: number) => void;
};

/**
 * Browsers send no events for the start or end of a drag or of its momentum. This tells them for the
 * scroll view directly inside the view that gets the returned ref; on phones it does nothing.
 */
export function useBrowserScrollRest({ onTouched, onRest }: ScrollEvents) {
  const ref = useRef<View>(null);
  const reportTouch = useEffectEvent(onTouched);
  const reportRest = useEffectEvent(onRest);

  useEffect(() => {
    if (process.env.EXPO_OS !== 'web') return;
    const parent = ref.current as unknown as HTMLElement;
    const listening = new AbortController();
    const options = { capture: true, passive: true, signal: listening.signal };
    let timer: ReturnType<typeof setTimeout> | undefined;

    function waitForRest({ target }: Event) {
      if (!(target instanceof Element) || target.parentElement !== parent) return;
      clearTimeout(timer);
      timer = setTimeout(() => reportRest(target.scrollLeft), REST_MS);
    }

    parent.addEventListener('scroll', waitForRest, options);
    for (const name of TOUCHES) parent.addEventListener(name, () => reportTouch(), options);
    return () => {
      clearTimeout(timer);
      listening.abort();
    };
  }, []);

  return ref;
}
