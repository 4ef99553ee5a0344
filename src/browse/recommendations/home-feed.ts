import { useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { supabase } from '@/data/backend';
import { CALM_FEED, excludeCursor, readingAnew, shownListings } from '@/data/listings/feed';
import { useActiveLocation, type ActiveLocation } from '@/data/location/active-location';
import { ensureRecommendationSession } from '@/data/recommendations/recommendation-session';
import { useImpressions } from '@/data/recommendations/useImpressions';
import { recentListingIds } from '@/data/recommendations/viewed-listings';
import { useUserId } from '@/data/session';
import type { Category } from '@/data/taxonomy';
import { newUuid } from '@/data/uuid';

import { homeRecommendationsQueryKey, STORED_PAGE, useHomeSnapshot } from './home-snapshot';
import { HOME_SNAPSHOT_LISTING_LIMIT, homeSnapshotScopeKey } from './stored-home-snapshot';

const ROWS_PER_PAGE = HOME_SNAPSHOT_LISTING_LIMIT;

type Identified = { id: string };

/** A page from the store may have lost rows that were hidden: only the backend knows whether it was the last. */
function nextExclusions(
  lastPage: Identified[],
  pages: Identified[][],
  lastPageParam: string[] | typeof STORED_PAGE,
) {
  const mayContinue =
    lastPageParam === STORED_PAGE ? lastPage.length > 0 : lastPage.length === ROWS_PER_PAGE;
  return mayContinue ? excludeCursor(pages) : undefined;
}

async function fetchPage(
  requestId: string,
  location: ActiveLocation | null,
  isGuest: boolean,
  exclusions: string[] | undefined,
) {
  const sessionId = await ensureRecommendationSession();
  const recentIds = isGuest ? await recentListingIds() : [];
  const { data, error } = await supabase.rpc('recommend_home_listings', {
    p_session_id: sessionId,
    p_request_id: requestId,
    p_lat: location?.lat,
    p_lng: location?.lng,
    p_limit: ROWS_PER_PAGE,
    p_exclude_ids: exclusions?.length ? exclusions : undefined,
    p_recent_listing_ids: recentIds.length ? recentIds : undefined,
  });
  if (error) throw error;
  return data;
}

/** One run of the feed: a viewer at a place, from the moment the screen shows them. */
function useFeedRun(seed: string) {
  const start = () => ({ seed, requestId: newUuid(seed), startedAt: Date.now() });
  const [run, setRun] = useState(start);
  if (run.seed !== seed) setRun(start);
  return run;
}

/** The personal feed. It starts from the stored first page, once that has been read. */
export function useHomeRecommendations({ enabled = true } = {}) {
  const cache = useQueryClient();
  const { location } = useActiveLocation();
  const { isHydrated, scope } = useHomeSnapshot();
  const isGuest = useUserId() === null;
  const { requestId, startedAt } = useFeedRun(
    `${homeSnapshotScopeKey(scope)}:${location.lat}:${location.lng}`,
  );
  const isEnabled = enabled && isHydrated;
  const queryKey = homeRecommendationsQueryKey(scope, location);
  const readPage = (exclusions?: string[]) => fetchPage(requestId, location, isGuest, exclusions);

  const feed = useInfiniteQuery({
    ...CALM_FEED,
    queryKey,
    queryFn: ({ pageParam }) => readPage(pageParam),
    initialPageParam: [] as string[] | typeof STORED_PAGE,
    getNextPageParam: nextExclusions,
    select: shownListings,
    placeholderData: (previous, query) =>
      query?.queryKey[1] === scope.viewerId && query.queryKey[2] === scope.placeKey
        ? previous
        : undefined,
    enabled: isEnabled,
  });
  useImpressions(isEnabled ? feed.data?.pages : undefined, { pageSize: ROWS_PER_PAGE, requestId });

  return {
    ...feed,
    ...readingAnew(cache, queryKey, readPage, []),
    isLoading: !isHydrated || feed.isLoading,
    /** Read from the backend in this run, not only from the store or the cache. */
    isFresh: feed.isSuccess && feed.dataUpdatedAt >= startedAt,
  };
}

/** Keeps the first page for the next start, whenever a feed that was really fetched changes. */
export function useSavedFirstPage(
  { data, isFresh, dataUpdatedAt: savedAt }: ReturnType<typeof useHomeRecommendations>,
  categories: Category[] | undefined,
) {
  const { saveSnapshot } = useHomeSnapshot();
  const listings = data?.pages[0];
  useEffect(() => {
    if (isFresh && listings) saveSnapshot({ savedAt, listings, categories });
  }, [isFresh, listings, savedAt, categories, saveSnapshot]);
}
