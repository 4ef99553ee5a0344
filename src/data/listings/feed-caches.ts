import {
  useQueryClient,
  type InfiniteData,
  type Query,
  type QueryClient,
  type QueryKey,
} from '@tanstack/react-query';
import { useEffect } from 'react';

import { FEED_FAMILIES } from '../query-keys';
import type { ListingCardRow } from './listing';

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

export const setHidden = (cache: QueryClient, listingId: string, isHidden: boolean) =>
  patchFeedRows<ListingCardRow>(cache, (row) =>
    row.id === listingId ? { ...row, is_hidden: isHidden } : row,
  );

/**
 * Takes a listing out of the feeds once its own page or chat tells that it is no longer for sale. The
 * status is null when there is no such listing any more, and undefined until that is known.
 */
export function useFeedsWithoutSold(listingId = '', status?: string | null) {
  const cache = useQueryClient();
  const isForSale = status === undefined || status === 'active';
  useEffect(() => {
    if (!isForSale) setHidden(cache, listingId, true);
  }, [cache, listingId, isForSale]);
}
