import { useInfiniteQuery } from '@tanstack/react-query';
import { useState } from 'react';

import { supabase } from '@/data/backend';
import { CALM_FEED, excludeCursor, shownListings } from '@/data/listings/feed';
import { useActiveLocation } from '@/data/location/active-location';
import { discoveryKeys } from '@/data/query-keys';
import { useImpressions } from '@/data/recommendations/useImpressions';
import { newUuid } from '@/data/uuid';

const SIMILAR_PAGE_SIZE = 12;

/** Listings like this one around the active place. Each page counts as seen once it has arrived. */
export function useSimilarListings(listingId: string | undefined) {
  const { location, isHydrated } = useActiveLocation();
  const { lat, lng } = location;
  const [requestId] = useState(() => newUuid(listingId));

  async function fetchPage(exclusions: string[]) {
    const { data, error } = await supabase.rpc('recommend_similar_listings', {
      p_listing_id: listingId!,
      p_request_id: requestId,
      p_lat: lat,
      p_lng: lng,
      p_limit: SIMILAR_PAGE_SIZE,
      p_exclude_ids: exclusions.length > 0 ? exclusions : undefined,
    });
    if (error) throw error;
    return data;
  }

  const feed = useInfiniteQuery({
    ...CALM_FEED,
    queryKey: discoveryKeys.similar(listingId, lat, lng),
    queryFn: ({ pageParam }) => fetchPage(pageParam),
    initialPageParam: [] as string[],
    getNextPageParam: (lastPage, pages) =>
      lastPage.length < SIMILAR_PAGE_SIZE ? undefined : excludeCursor(pages),
    select: shownListings,
    enabled: Boolean(listingId) && isHydrated,
  });
  useImpressions(feed.data?.pages, { pageSize: SIMILAR_PAGE_SIZE, source: 'similar' });
  return feed;
}
