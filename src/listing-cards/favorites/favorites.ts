import {
  MutationObserver,
  useQuery,
  useQueryClient,
  type QueryClient,
} from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { supabase } from '@/data/backend';
import { isUniqueViolation } from '@/data/backend/already-there';
import { hasCompleteListingCard } from '@/data/listings/listing';
import { favoriteKeys, listingKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { FEED_WRITE_KEY } from '../feed-writes';
import { withMeetupPlaceName } from '../listing-list-row';
import { FAVORITE_SELECT } from '../selects';
import {
  cancelFavoriteCacheQueries,
  favoriteStateKey,
  markFavoriteCachesStale,
  patchFavoriteCaches,
} from './favorite-caches';

const toggleKey = (listingId: string) => [...FEED_WRITE_KEY, 'favorite', listingId];

async function fetchFavorites(userId: string) {
  const { data, error } = await supabase
    .from('listing_favorites')
    .select(FAVORITE_SELECT)
    .eq('user_id', userId)
    .in('listings.status', ['active', 'sold'])
    .order('created_at', { ascending: false });
  if (error) throw error;
  return data.flatMap(({ created_at, listings: listing }) =>
    hasCompleteListingCard(listing)
      ? [{ ...withMeetupPlaceName(listing), favorited_at: created_at }]
      : [],
  );
}

type FavoriteRow = Awaited<ReturnType<typeof fetchFavorites>>[number];

/** The signed-in person's favorites, newest first. */
export function useFavorites() {
  const userId = useUserId();
  return useQuery({
    queryKey: favoriteKeys.list(userId),
    queryFn: () => fetchFavorites(userId!),
    enabled: userId !== null,
  });
}

async function fetchFavoriteState(userId: string, listingId: string) {
  const { data, error } = await supabase
    .from('listing_favorites')
    .select('listing_id')
    .eq('user_id', userId)
    .eq('listing_id', listingId)
    .maybeSingle();
  if (error) throw error;
  return data !== null;
}

/** Whether the person keeps the listing. A state that came with the listing is not asked for again. */
export function useFavoriteState(listingId: string, initialData?: boolean) {
  const cache = useQueryClient();
  const userId = useUserId();
  const state = useQuery({
    queryKey: favoriteStateKey(userId, listingId),
    queryFn: () => fetchFavoriteState(userId!, listingId),
    enabled: userId !== null,
    ...(initialData !== undefined && { initialData, staleTime: Infinity }),
  });

  // A listing that says otherwise may be newer, as after a change on another device: the backend decides.
  useEffect(() => {
    if (userId === null || initialData === undefined) return;
    const queryKey = favoriteStateKey(userId, listingId);
    if (cache.getQueryData(queryKey) === initialData) return;
    if (cache.isMutating({ mutationKey: toggleKey(listingId) }) > 0) return;
    void cache.invalidateQueries({ queryKey }, { cancelRefetch: false });
  }, [cache, userId, listingId, initialData]);

  return state;
}

/** The number to show beside a heart, from a count and a state that were read together. */
export function optimisticFavoriteCount(
  favoriteCount: number,
  initialIsFavorited: boolean | undefined,
  isFavorited: boolean,
) {
  const count = Math.max(0, favoriteCount);
  if (initialIsFavorited === undefined) return count;
  return Math.max(0, count + Number(isFavorited) - Number(initialIsFavorited));
}

async function writeFavorite(userId: string | null, listingId: string, isFavorited: boolean) {
  if (userId === null) throw new Error('Authentication required');
  const favorites = supabase.from('listing_favorites');
  const { data, error } = isFavorited
    ? await favorites.insert({ user_id: userId, listing_id: listingId }).select('listing_id')
    : await favorites
        .delete()
        .eq('user_id', userId)
        .eq('listing_id', listingId)
        .select('listing_id');
  // Kept already, perhaps from another device.
  if (isFavorited && isUniqueViolation(error)) return { changed: false };
  if (error) throw error;
  return { changed: data.length > 0 };
}

function takeFromFavorites(cache: QueryClient, userId: string, listingId: string) {
  const listKey = favoriteKeys.list(userId);
  const row = cache.getQueryData<FavoriteRow[]>(listKey)?.find(({ id }) => id === listingId);
  if (row) {
    cache.setQueryData<FavoriteRow[]>(listKey, (rows) => rows?.filter((each) => each !== row));
  }
  return row;
}

/** Other rows may have gone or come meanwhile: only this one returns, to its place. */
function returnToFavorites(cache: QueryClient, userId: string, row: FavoriteRow) {
  cache.setQueryData<FavoriteRow[]>(favoriteKeys.list(userId), (rows) => {
    if (!rows || rows.some(({ id }) => id === row.id)) return rows;
    const isNewer = ({ favorited_at }: FavoriteRow) => favorited_at > row.favorited_at;
    return [...rows.filter(isNewer), row, ...rows.filter((each) => !isNewer(each))];
  });
}

const newToggle = (cache: QueryClient, userId: string | null, listingId: string) =>
  new MutationObserver(cache, {
    mutationKey: toggleKey(listingId),
    // Two hearts of one listing write in the order of their presses.
    scope: { id: `favorite:${listingId}` },
    mutationFn: (isFavorited: boolean) => writeFavorite(userId, listingId, isFavorited),

    async onMutate(isFavorited) {
      if (userId === null) return;
      await cancelFavoriteCacheQueries(cache, listingId, userId);
      const stateKey = favoriteStateKey(userId, listingId);
      const previousState = cache.getQueryData<boolean>(stateKey) ?? !isFavorited;
      const optimisticDelta = Number(isFavorited) - Number(previousState);
      cache.setQueryData(stateKey, isFavorited);
      patchFavoriteCaches(cache, listingId, userId, isFavorited, optimisticDelta);
      const removedRow = isFavorited ? undefined : takeFromFavorites(cache, userId, listingId);
      return { previousState, optimisticDelta, removedRow };
    },

    onSuccess({ changed }, isFavorited, kept) {
      if (!kept || userId === null) return;
      const actualDelta = changed ? (isFavorited ? 1 : -1) : 0;
      const correction = actualDelta - kept.optimisticDelta;
      if (correction !== 0) {
        patchFavoriteCaches(cache, listingId, userId, isFavorited, correction);
      }
      markFavoriteCachesStale(cache, listingId, userId);
    },

    async onError(_error, _isFavorited, kept) {
      if (!kept || userId === null) return;
      const { previousState, optimisticDelta, removedRow } = kept;
      await cancelFavoriteCacheQueries(cache, listingId, userId);
      cache.setQueryData(favoriteStateKey(userId, listingId), previousState);
      if (removedRow) returnToFavorites(cache, userId, removedRow);
      patchFavoriteCaches(cache, listingId, userId, previousState, -optimisticDelta);
      markFavoriteCachesStale(cache, listingId, userId);
      // Perhaps only the answer was lost, or the listing is gone.
      void cache.invalidateQueries({ queryKey: favoriteStateKey(userId, listingId) });
      void cache.invalidateQueries({ queryKey: listingKeys.detail(listingId) });
    },
  });

/** Keeps a listing or lets it go. Everything on screen follows at once, and goes back on a failure. */
export function useToggleFavorite(listingId: string) {
  const cache = useQueryClient();
  const userId = useUserId();
  const [running, setRunning] = useState<{ listingId: string }>();

  // Made by the press: `useMutation` would draw a recycled card a second time for each new listing.
  function mutateAsync(isFavorited: boolean) {
    const run = { listingId };
    const toggle = newToggle(cache, userId, listingId);
    setRunning(run);
    return toggle.mutate(isFavorited).finally(() => {
      toggle.reset();
      setRunning((latest) => (latest === run ? undefined : latest));
    });
  }

  return { mutateAsync, isPending: running?.listingId === listingId };
}
