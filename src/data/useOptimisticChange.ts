import {
  useMutation,
  useQueryClient,
  type QueryClient,
  type QueryKey,
} from '@tanstack/react-query';

import { invalidate } from './invalidate';

type Kept<Data> = { before: Data | undefined };

type OptimisticChange<Data, Change> = {
  /** The cached entry that shows the change. */
  queryKey: QueryKey;
  send: (change: Change) => Promise<unknown>;
  patch: (data: Data | undefined, change: Change) => Data | undefined;
  /** Has read again what else shows it. */
  refresh?: (cache: QueryClient) => void;
};

/**
 * Shows a change at once, and takes it back when the backend refuses. Changes are sent one after the
 * other, so that the last of several quick taps is the one that stays.
 */
export function useOptimisticChange<Data, Change>({
  queryKey,
  send,
  patch,
  refresh,
}: OptimisticChange<Data, Change>) {
  const cache = useQueryClient();
  const running = { mutationKey: queryKey, status: 'pending' } as const;

  function show(data: Data | undefined) {
    if (data !== undefined) cache.setQueryData(queryKey, data);
    // Never read so far: better nothing than what was refused.
    else cache.getQueryCache().find({ queryKey })?.reset();
  }

  return useMutation<unknown, Error, Change, Kept<Data>>({
    mutationKey: queryKey,
    scope: { id: JSON.stringify(queryKey) },
    mutationFn: send,
    async onMutate(change) {
      await cache.cancelQueries({ queryKey });
      const before = cache.getQueryData<Data>(queryKey);
      cache.setQueryData(queryKey, patch(before, change));
      return { before };
    },
    onError(_error, _change, kept) {
      // Later changes were laid over this one.
      let data = kept?.before;
      for (const { state } of cache.getMutationCache().findAll(running)) {
        const later = state.context as Kept<Data> | undefined;
        if (!later || later === kept) continue;
        later.before = data;
        data = patch(data, state.variables as Change);
      }
      show(data);
    },
    onSettled() {
      // A read must not move anything under a later tap.
      if (cache.isMutating(running) > 1) return;
      invalidate(cache, [queryKey]);
      refresh?.(cache);
    },
  });
}
