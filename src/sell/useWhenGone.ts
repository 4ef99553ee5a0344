import { useEffect, useEffectEvent, useRef } from 'react';

/** Cleans up after a view that has gone for good, and not when a hot reload runs its effects again. */
export function useWhenGone(cleanUp: () => void) {
  const isMounted = useRef(false);
  const cleanUpIfGone = useEffectEvent(() => {
    if (!isMounted.current) cleanUp();
  });

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      void Promise.resolve().then(() => cleanUpIfGone());
    };
  }, []);
}
