import { useInfiniteQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '../backend';
import {
  CALM_FEED,
  nextFeedOffset,
  readingAnew,
  shownListings,
  type ListingPages,
} from '../listings/feed';
import { followKeys } from '../query-keys';
import { useUserId } from '../session';

const ROWS_PER_PAGE = 20;

async function fetchPage(offset: number) {
  const { data, error } = await supabase.rpc('search_listings', {
    p_following_only: true,
    p_sort: 'recent',
    p_limit: ROWS_PER_PAGE,
    p_offset: offset,
  });
  if (error) throw error;
  return data;
}

/** The newest listings of the sellers that the person follows. */
export function useFollowingFeed({ enabled = true } = {}) {
  const cache = useQueryClient();
  const userId = useUserId();
  const queryKey = followKeys.feed(userId);
  const feed = useInfiniteQuery({
    ...CALM_FEED,
    queryKey,
    queryFn: ({ pageParam }) => fetchPage(pageParam),
    initialPageParam: 0,
    getNextPageParam: (lastPage, pages: ListingPages) =>
      lastPage.length === ROWS_PER_PAGE ? nextFeedOffset(pages) : undefined,
    select: shownListings,
    enabled: enabled && userId !== null,
  });
  return { ...feed, ...readingAnew(cache, queryKey, fetchPage, 0) };
}
