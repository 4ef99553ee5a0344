import {
  defaultScheduler,
  notifyManager,
  QueryClient,
  type InvalidateOptions,
  type InvalidateQueryFilters,
  type Query,
  type QueryKey,
} from '@tanstack/react-query';

import { forgetPlaces } from '@/ui/list-places';

class Cache extends QueryClient {
  /** Ends first reads too. They would run on, and their answers from before the change pass as new. */
  override invalidateQueries<Key extends QueryKey>(
    filters: InvalidateQueryFilters<Key> = {},
    options: InvalidateOptions = {},
  ) {
    if (filters.refetchType !== 'none' && options.cancelRefetch !== false) {
      const isWanted = filters.predicate ?? (() => true);
      const isUnread = (query: Query) => query.state.data === undefined && isWanted(query);
      void this.cancelQueries({ ...filters, predicate: isUnread });
    }
    return super.invalidateQueries(filters, options);
  }
}

export const queryClient = new Cache({
  defaultOptions: {
    queries: { staleTime: 30_000, retry: 1 },
    // Without a network a write fails at once. Left waiting, it would run unasked much later.
    mutations: { networkMode: 'always' },
  },
});

let forgotten: Query[] = [];

/** Mounted screens hold on to removed entries: the one they show, and the one shown before it. */
function emptyScreens(queries: Query[]) {
  for (const query of queries) {
    query.setState({ data: undefined, error: null, status: 'pending', fetchStatus: 'idle' });
  }
  // Results that stand in for a search under way are a copy, which lasts as long as the option.
  for (const observer of queries.flatMap((query) => query.observers)) {
    if (!observer.getCurrentResult().isPlaceholderData) continue;
    observer.setOptions({ ...observer.options, placeholderData: undefined, enabled: false });
  }
}

/** Forgets everything that was read for the person before, also what screens are showing now. */
export function clearQueryCache() {
  const queries = queryClient.getQueryCache().getAll();
  forgotten.push(...queries);
  forgetPlaces();
  // Told a tick later as usual, a list would hand its old rows to cards that know the new person.
  notifyManager.setScheduler((notify) => notify());
  try {
    notifyManager.batch(() => {
      queryClient.clear();
      emptyScreens(queries);
    });
  } finally {
    notifyManager.setScheduler(defaultScheduler);
  }
}

/**
 * For when the screens know who is signed in now: those that had no reason to draw again are still
 * waiting on a removed entry, and read anew.
 */
export function refetchForgottenQueries() {
  const observers = forgotten.flatMap((query) => query.observers);
  forgotten = [];
  for (const observer of observers) observer.setOptions(observer.options);
}
