import AsyncStorage from '@react-native-async-storage/async-storage';
import { useSyncExternalStore } from 'react';

import { createOrder } from '@/data/in-order';

const STORAGE_KEY = 'brivola:recent-searches';
const MAX_TERMS = 8;

type Change = (terms: string[]) => string[];

async function readStored(): Promise<string[]> {
  try {
    const stored: unknown = JSON.parse((await AsyncStorage.getItem(STORAGE_KEY)) ?? '[]');
    return Array.isArray(stored) ? stored.filter((term) => typeof term === 'string') : [];
  } catch {
    return [];
  }
}

/** The terms last searched for on this device, newest first. */
export function createRecentSearches() {
  const inOrder = createOrder();
  const listeners = new Set<() => void>();
  let terms: string[] = [];
  let unsettled = 0;

  function show(next: string[]) {
    terms = next;
    listeners.forEach((listener) => listener());
  }

  /** Another tab may have changed the stored list, so each change is made to that. */
  async function settle(apply?: Change) {
    unsettled += 1;
    const stored = await inOrder(async () => {
      const before = await readStored();
      if (!apply) return before;
      const after = apply(before);
      await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(after)).catch(() => {});
      return after;
    });
    unsettled -= 1;
    if (unsettled === 0) show(stored);
  }

  function change(apply: Change) {
    show(apply(terms));
    void settle(apply);
  }

  return {
    getTerms: () => terms,
    subscribe(listener: () => void) {
      listeners.add(listener);
      void settle();
      return () => void listeners.delete(listener);
    },
    add(text: string) {
      const term = text.trim();
      if (!term) return;
      const isOther = (each: string) => each.toLowerCase() !== term.toLowerCase();
      change((before) => [term, ...before.filter(isOther)].slice(0, MAX_TERMS));
    },
    remove: (term: string) => change((before) => before.filter((each) => each !== term)),
    clear: () => change(() => []),
  };
}

// Several entry screens can lie in the stack, and none may write back a list of its own.
const { subscribe, getTerms, ...actions } = createRecentSearches();

export const useRecentSearches = () => ({
  terms: useSyncExternalStore(subscribe, getTerms, getTerms),
  ...actions,
});
