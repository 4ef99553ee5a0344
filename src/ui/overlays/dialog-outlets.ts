import { useEffect, useId, useSyncExternalStore } from 'react';

// The windows above the app's own, the topmost last.
let windows: string[] = [];
const listeners = new Set<() => void>();

function setWindows(next: string[]) {
  windows = next;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

const useTopWindow = () => useSyncExternalStore(subscribe, () => windows.at(-1));

export const useIsAppWindowOnTop = () => useTopWindow() === undefined;

/** Registers a window for as long as it is up, and tells whether it is the topmost one. */
export function useIsTopWindow() {
  const id = useId();

  useEffect(() => {
    setWindows([...windows, id]);
    return () => setWindows(windows.filter((window) => window !== id));
  }, [id]);

  return useTopWindow() === id;
}
