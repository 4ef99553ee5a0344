import { useRef } from 'react';

/** Skips an action while the one before runs: a double tap comes sooner than the busy button is drawn. */
export function useOneAtATime() {
  const isRunning = useRef(false);
  return (act: () => Promise<unknown>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    void act().finally(() => (isRunning.current = false));
  };
}
