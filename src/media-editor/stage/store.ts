import { useState, useSyncExternalStore } from 'react';

export interface Store<State> {
  get: () => State;
  update: (change: (state: State) => State) => void;
  subscribe: (listener: () => void) => () => void;
}

function createStore<State>(initial: State): Store<State> {
  const listeners = new Set<() => void>();
  let state = initial;
  return {
    get: () => state,
    update(change) {
      const next = change(state);
      if (next === state) return;
      state = next;
      listeners.forEach((listener) => listener());
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

/** A store of the view's own, read by handlers that must not wait for the next drawing. */
export function useStore<State>(open: () => State) {
  const [store] = useState(() => createStore(open()));
  return [useSyncExternalStore(store.subscribe, store.get), store] as const;
}
