import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';

import type { ActivityCounts, ProfileOverview } from '@/data/profile-data';
import {
  discoveryKeys,
  favoriteKeys,
  historyKeys,
  listingKeys,
  profileKeys,
  profileOverviewQueryKey,
} from '@/data/query-keys';
import { followingFeedKeys } from '@/profile/following-feed';

import { mapChanged, patchFeedRows, rewriteEntry } from '../feed-caches';

export const TOGGLE_FAVORITE_KEY = ['toggle-favorite'] as const;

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
export function patchFavoriteListing<Row extends Favoritable>(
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
    cache
      .getQueryCache()
      .findAll({ queryKey })
      .forEach((query) => rewriteEntry(query, change));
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
  discoveryKeys.searchAll,
  discoveryKeys.homeAll,
  followingFeedKeys.all,
  discoveryKeys.similarAll,
  historyKeys.all,
  profileKeys.activityCounts(userId),
  profileOverviewQueryKey(userId),
];

const interrupted = new Map<Query, Query['state']['fetchMeta']>();

/**
 * Stops the fetches that would bring the old state back. A first load goes on: there is nothing yet
 * that it could undo, and its screen would be left empty.
 */
export async function cancelFavoriteCacheQueries(
  cache: QueryClient,
  listingId: string,
  userId: string,
) {
  const stateKey = favoriteStateKey(userId, listingId);
  const running = [favoriteKeys.list(userId), ...touchedKeys(listingId, userId)]
    .flatMap((queryKey) => cache.getQueryCache().findAll({ queryKey }))
    .filter(({ state }) => state.fetchStatus !== 'idle')
    .filter(({ state, queryKey }) => state.data !== undefined || queryKey[0] === stateKey[0]);
  for (const query of running) interrupted.set(query, query.state.fetchMeta);
  await Promise.all(running.map((query) => query.cancel({ revert: true })));
}

/** Starts again what was stopped, as soon as no other favorite is being written. */
export function resumeFavoriteCacheQueries(cache: QueryClient) {
  if (cache.isMutating({ mutationKey: TOGGLE_FAVORITE_KEY }) > 1) return;
  for (const [query, meta] of interrupted) {
    if (!query.isActive() || query.state.fetchStatus !== 'idle') continue;
    query.fetch(undefined, { meta: meta ?? undefined }).catch(() => undefined);
  }
  interrupted.clear();
}

export function markFavoriteCachesStale(cache: QueryClient, listingId: string, userId: string) {
  for (const queryKey of touchedKeys(listingId, userId)) {
    void cache.invalidateQueries({ queryKey, refetchType: 'none' });
  }
  void cache.invalidateQueries({ queryKey: favoriteKeys.list(userId) });
}
