import type { InfiniteData, Query, QueryClient, QueryKey } from '@tanstack/react-query';

import { followingFeedKeys } from '@/data/follows/following-feed';
import { discoveryKeys } from '@/data/query-keys';

/** All feeds of listing cards; each entry is a list of pages. */
export const FEED_FAMILIES = [
  discoveryKeys.searchAll,
  discoveryKeys.homeAll,
  followingFeedKeys.all,
  discoveryKeys.similarAll,
] as const;

/** A list with some items changed, or the very same list when none was: its cards stay as they are. */
export function mapChanged<Item>(items: Item[], change: (item: Item) => Item): Item[] {
  const next = items.map(change);
  return next.some((item, index) => item !== items[index]) ? next : items;
}

/** Changes what an entry holds without making old data look fresh. */
export function rewriteEntry<Data>(query: Query, change: (data: Data) => Data) {
  const { data, dataUpdatedAt, isInvalidated } = query.state;
  if (data === undefined || data === null) return;
  const next = change(data as Data);
  if (next === data) return;
  query.setData(next, { updatedAt: dataUpdatedAt, manual: true });
  if (isInvalidated) query.invalidate();
}

/** Every cached entry whose key begins with one of these. */
export const entriesUnder = (cache: QueryClient, keys: readonly QueryKey[]) =>
  keys.flatMap((queryKey) => cache.getQueryCache().findAll({ queryKey }));

export function patchFeedRows<Row>(cache: QueryClient, change: (row: Row) => Row) {
  for (const query of entriesUnder(cache, FEED_FAMILIES)) {
    rewriteEntry<InfiniteData<Row[]>>(query, (feed) => {
      const pages = mapChanged(feed.pages, (rows) => mapChanged(rows, change));
      return pages === feed.pages ? feed : { ...feed, pages };
    });
  }
}
