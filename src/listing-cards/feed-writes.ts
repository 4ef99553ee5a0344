import { useIsMutating, type Query, type QueryClient } from '@tanstack/react-query';

import { fetchAs } from '@/data/listings/feed';
import { entriesUnder, patchFeedRows } from '@/data/listings/feed-caches';
import type { ListingCardRow } from '@/data/listings/listing';
import { queryClient } from '@/data/query-client';
import { FEED_FAMILIES } from '@/data/query-keys';

/**
 * Begins the key of every write that changes cached feeds before the backend has answered. A fetch
 * beside such a write would bring the old rows back, so feeds rest until it has ended.
 */
export const FEED_WRITE_KEY = ['feed-write'] as const;

const WRITES = { mutationKey: FEED_WRITE_KEY };

export const useIsFeedBeingWritten = () => useIsMutating(WRITES) > 0;
export const isFeedBeingWritten = () => queryClient.isMutating(WRITES) > 0;

const interrupted = new Map<Query, Query['state']['fetchMeta']>();

/** A first load goes on: it has nothing yet that it could undo, and its screen would be left empty. */
export async function interruptFetches(queries: Query[]) {
  const running = queries.filter(
    ({ state }) => state.fetchStatus !== 'idle' && state.data !== undefined,
  );
  for (const query of running) interrupted.set(query, query.state.fetchMeta);
  await Promise.all(running.map((query) => query.cancel({ revert: true })));
}

/** Takes these listings out of every feed, also if an answer under way still has them. */
export async function hideFromFeeds(cache: QueryClient, isMeant: (row: ListingCardRow) => boolean) {
  await interruptFetches(entriesUnder(cache, FEED_FAMILIES));
  patchFeedRows<ListingCardRow>(cache, (row) => (isMeant(row) ? { ...row, is_hidden: true } : row));
}

// When the last write has ended, what was interrupted starts again.
queryClient.getMutationCache().subscribe(() => {
  if (isFeedBeingWritten()) return;
  for (const [query, meta] of interrupted) {
    if (query.isActive() && query.state.fetchStatus === 'idle') void fetchAs(query, meta);
  }
  interrupted.clear();
});
