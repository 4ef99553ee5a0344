import type { QueryClient, QueryKey } from '@tanstack/react-query';

/** Has these families read again, in this order, without waiting for their answers. */
export function invalidate(cache: QueryClient, families: QueryKey[]) {
  for (const queryKey of families) void cache.invalidateQueries({ queryKey });
}
