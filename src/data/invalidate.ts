import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';

import { isShortFeed, outdatedFeeds } from './listings/feed';
import { FEED_FAMILIES } from './query-keys';

const isLongFeed = (query: Query) =>
  FEED_FAMILIES.some(([family]) => family === query.queryKey[0]) && !isShortFeed(query);

/**
 * Has these families read again, in this order, without waiting for their answers. The cards of a long
 * feed would move away from whoever has scrolled to them: it begins anew when its top is next shown.
 */
export function invalidate(cache: QueryClient, families: readonly QueryKey[]) {
  for (const queryKey of families) {
    void cache.invalidateQueries({ queryKey, predicate: (query) => !isLongFeed(query) });
    const longFeeds = cache.getQueryCache().findAll({ queryKey, predicate: isLongFeed });
    for (const query of longFeeds) {
      outdatedFeeds.add(query);
      // What is being read aside may lack the change: it no longer takes the feed's place.
      query.setState({ dataUpdateCount: query.state.dataUpdateCount + 1 });
    }
  }
}
