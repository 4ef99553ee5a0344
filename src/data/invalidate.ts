import type { QueryClient, QueryKey } from '@tanstack/react-query';

/** Has these families read again, in this order, without waiting for their answers. */
export function invalidate(cache: QueryClient, families: QueryKey[]) {
  for (const queryKey of families) {
    // The cache would let a first read run on, and take its answer from before the change as new.
    void cache.cancelQueries({ queryKey, predicate: ({ state }) => state.data === undefined });
    void cache.invalidateQueries({ queryKey });
  }
}
