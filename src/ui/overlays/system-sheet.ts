import { useSyncExternalStore } from 'react';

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

/** Opens the system's share sheet from inside a window. On iOS, where windows would cover it, they step aside. */
export async function underSystemSheet<Result>(open: () => Promise<Result>) {
  count(1);
  try {
    return await open();
  } finally {
    count(-1);
  }
}

export const useIsSystemSheetUp = () => useSyncExternalStore(subscribe, () => sheetsUp > 0);
