import { useInfiniteQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { nextFeedOffset, shownListings, type ListingPages } from '@/data/listings/feed';
import { useUserId } from '@/data/session';

const ROWS_PER_PAGE = 20;

export const followingFeedKeys = {
  all: ['following-feed'] as const,
  list: (userId: string | null) => ['following-feed', userId] as const,
};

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
  const userId = useUserId();
  return useInfiniteQuery({
    queryKey: followingFeedKeys.list(userId),
    queryFn: ({ pageParam }) => fetchPage(pageParam),
    initialPageParam: 0,
    getNextPageParam: (lastPage, pages: ListingPages) =>
      lastPage.length === ROWS_PER_PAGE ? nextFeedOffset(pages) : undefined,
    select: shownListings,
    enabled: enabled && userId !== null,
  });
}
