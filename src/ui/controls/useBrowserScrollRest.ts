import { useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';

const REST_MS = 120;

/**
 * Browsers send no events for the end of a drag or of its momentum. This tells when the scroll view
 * directly inside the view that gets the returned ref has come to rest; on phones it does nothing.
 */
export function useBrowserScrollRest(onRest: (x: number) => void) {
  const ref = useRef<View>(null);
  const reportRest = useEffectEvent((list: Element) => onRest(list.scrollLeft));

  useEffect(() => {
    if (process.env.EXPO_OS !== 'web') return;
    const parent = ref.current as unknown as HTMLElement;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let frame = 0;

    function stopWaiting() {
      clearTimeout(timer);
      cancelAnimationFrame(frame);
    }

    function waitForRest({ target }: Event) {
      if (!(target instanceof Element) || target.parentElement !== parent) return;
      stopWaiting();
      timer = setTimeout(() => {
        // A busy page runs its timers late, but before it tells that the scroll went on meanwhile.
        frame = requestAnimationFrame(() => reportRest(target));
      }, REST_MS);
    }

    parent.addEventListener('scroll', waitForRest, { capture: true });
    return () => {
      stopWaiting();
      parent.removeEventListener('scroll', waitForRest, { capture: true });
    };
  }, []);

  return ref;
}
