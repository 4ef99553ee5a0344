import { useState, useSyncExternalStore } from 'react';

const listeners = new Set<() => void>();
let sheetsUp = 0;

function count(change: 1 | -1) {
  sheetsUp += change;
  listeners.forEach((listener) => listener());
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/**
 * Opens a system sheet that always tells of its end from inside a window. On iOS, where windows
 * would cover it, they step aside meanwhile.
 */
export async function underSystemSheet<Result>(open: () => Promise<Result>) {
  count(1);
  try {
    return await open();
  } finally {
    count(-1);
  }
}

/** Whether a system sheet has opened above this window. One that never answers hides no later window. */
export function useIsSystemSheetUp() {
  const [sheetsBefore] = useState(() => sheetsUp);
  return useSyncExternalStore(subscribe, () => sheetsUp > sheetsBefore);
}
