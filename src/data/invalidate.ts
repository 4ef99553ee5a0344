import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';

import { isShortFeed } from './listings/feed';
import { FEED_FAMILIES } from './query-keys';

const isLongFeed = (query: Query) =>
  FEED_FAMILIES.some(([family]) => family === query.queryKey[0]) && !isShortFeed(query);

/**
 * Has these families read again, in this order, without waiting for their answers. A long feed stays as
 * it is: its cards would move away from whoever has scrolled to them.
 */
export function invalidate(cache: QueryClient, families: readonly QueryKey[]) {
  const predicate = (query: Query) => !isLongFeed(query);
  for (const queryKey of families) void cache.invalidateQueries({ queryKey, predicate });
}
