import type { QueryClient, QueryKey } from '@tanstack/react-query';

import { isShortFeed } from '@/data/listings/feed';
import { entriesUnder, mapChanged, patchFeedRows, rewriteEntry } from '@/data/listings/feed-caches';
import type { ActivityCounts, ProfileOverview } from '@/data/profile-data';
import {
  FEED_FAMILIES,
  favoriteKeys,
  historyKeys,
  listingKeys,
  profileKeys,
  profileOverviewQueryKey,
} from '@/data/query-keys';

import { interruptFetches } from '../feed-writes';

export const favoriteStateKey = (userId: string | null, listingId: string) =>
  ['favorite', userId, listingId] as const;

type Favoritable = {
  id: string;
  favorite_count?: number | null;
  is_favorited?: boolean;
  listing_favorites?: { user_id: string }[] | null;
};

const addCount = (count: number, delta: number) => Math.max(0, count + delta);

function withFavoriteOf(
  userId: string,
  isFavorited: boolean,
  favorites: { user_id: string }[] | null | undefined,
) {
  const before = favorites ?? [];
  const others = before.filter((favorite) => favorite.user_id !== userId);
  const next = isFavorited ? [...others, { user_id: userId }] : others;
  const isSame =
    next.length === before.length &&
    next.every(({ user_id }, index) => user_id === before[index]!.user_id);
  return isSame ? favorites : next;
}

/** Brings a cached listing in line with the new state; any other row comes back as it is. */
function patchFavoriteListing<Row extends Favoritable>(
  row: Row,
  listingId: string,
  userId: string,
  isFavorited: boolean,
  delta: number,
): Row {
  if (row.id !== listingId) return row;
  const next = { ...row };
  if (typeof row.favorite_count === 'number') {
    next.favorite_count = addCount(row.favorite_count, delta);
  }
  if ('is_favorited' in row) next.is_favorited = isFavorited;
  if ('listing_favorites' in row) {
    next.listing_favorites = withFavoriteOf(userId, isFavorited, row.listing_favorites);
  }
  const isChanged =
    next.favorite_count !== row.favorite_count ||
    next.is_favorited !== row.is_favorited ||
    next.listing_favorites !== row.listing_favorites;
  return isChanged ? next : row;
}

export function patchFavoriteCaches(
  cache: QueryClient,
  listingId: string,
  userId: string,
  isFavorited: boolean,
  delta: number,
) {
  const patch = <Row extends Favoritable>(row: Row) =>
    patchFavoriteListing(row, listingId, userId, isFavorited, delta);
  const rewriteAll = <Data>(queryKey: QueryKey, change: (data: Data) => Data) =>
    entriesUnder(cache, [queryKey]).forEach((query) => rewriteEntry(query, change));
  const recount = (counts: ActivityCounts): ActivityCounts =>
    delta ? { ...counts, favorites: addCount(counts.favorites, delta) } : counts;

  rewriteAll<Favoritable>(listingKeys.detail(listingId), patch);
  patchFeedRows<Favoritable>(cache, patch);
  rewriteAll<Favoritable[]>(historyKeys.all, (rows) => mapChanged(rows, patch));
  rewriteAll<ActivityCounts>(profileKeys.activityCounts(userId), recount);
  rewriteAll<ProfileOverview>(profileOverviewQueryKey(userId), (overview) =>
    delta && overview.activityCounts
      ? { ...overview, activityCounts: recount(overview.activityCounts) }
      : overview,
  );
}

/** All that a favorite touches, but for the list of favorites. */
const touchedKeys = (listingId: string, userId: string): QueryKey[] => [
  favoriteStateKey(userId, listingId),
  listingKeys.detail(listingId),
  ...FEED_FAMILIES,
  historyKeys.all,
  profileKeys.activityCounts(userId),
  profileOverviewQueryKey(userId),
];

/** Stops the fetches that would bring the old state back, until the write has ended. */
export async function cancelFavoriteCacheQueries(
  cache: QueryClient,
  listingId: string,
  userId: string,
) {
  await Promise.all([
    cache.cancelQueries({ queryKey: favoriteStateKey(userId, listingId) }),
    interruptFetches(
      entriesUnder(cache, [favoriteKeys.list(userId), ...touchedKeys(listingId, userId)]),
    ),
  ]);
}

export function markFavoriteCachesStale(cache: QueryClient, listingId: string, userId: string) {
  for (const queryKey of touchedKeys(listingId, userId)) {
    // A long feed keeps the heart that was patched into it.
    void cache.invalidateQueries({ queryKey, predicate: isShortFeed, refetchType: 'none' });
  }
  void cache.invalidateQueries({ queryKey: favoriteKeys.list(userId) });
}
