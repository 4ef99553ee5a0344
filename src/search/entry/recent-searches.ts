import AsyncStorage from '@react-native-async-storage/async-storage';
import { useSyncExternalStore } from 'react';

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
  const listeners = new Set<() => void>();
  let terms: string[] = [];
  let reading: Promise<void> | undefined;
  /** What was changed before the stored list had been read; it is done again on top of that. */
  let earlyChanges: Change[] | null = [];

  function show(next: string[]) {
    terms = next;
    listeners.forEach((listener) => listener());
  }

  function change(apply: Change) {
    show(apply(terms));
    if (earlyChanges) earlyChanges.push(apply);
    else AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(terms)).catch(() => {});
  }

  async function read() {
    const stored = await readStored();
    const changes = earlyChanges ?? [];
    earlyChanges = null;
    show(stored);
    changes.forEach(change);
  }

  return {
    getTerms: () => terms,
    subscribe(listener: () => void) {
      reading ??= read();
      listeners.add(listener);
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
