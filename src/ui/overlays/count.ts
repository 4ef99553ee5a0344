import { useSyncExternalStore } from 'react';

/** Tells the app how many of something are up. */
export function createCount() {
  const listeners = new Set<() => void>();
  let count = 0;

  function change(by: 1 | -1) {
    count += by;
    listeners.forEach((listener) => listener());
  }

  function subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  }

  return {
    /** Answers what to call when it is gone. */
    enter() {
      change(1);
      return () => change(-1);
    },
    useCount: () => useSyncExternalStore(subscribe, () => count),
  };
}
