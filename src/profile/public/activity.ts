import { useInfiniteQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { joinPages, nextOffset } from '@/data/pages';
import { publicProfileKeys } from '@/data/query-keys';

const EVENTS_PER_PAGE = 20;

export type ActivityEvent = {
  event_key: string;
  event_type: string;
  occurred_at: string;
  listing_id: string | null;
  listing_title: string | null;
  photo_path: string | null;
  rating: number | null;
  review_body: string | null;
  reviewer_display_name: string | null;
  reviewer_username: string | null;
};

async function fetchPage(profileId: string, offset: number): Promise<ActivityEvent[]> {
  const { data, error } = await supabase.rpc('get_public_profile_activity', {
    p_profile_id: profileId,
    p_limit: EVENTS_PER_PAGE,
    p_offset: offset,
  });
  if (error) throw error;
  return data;
}

/** What a person listed, sold and was told in reviews, the newest first. */
export const usePublicProfileActivity = (profileId: string) =>
  useInfiniteQuery({
    queryKey: publicProfileKeys.activity(profileId),
    queryFn: ({ pageParam }) => fetchPage(profileId, pageParam),
    initialPageParam: 0,
    getNextPageParam: nextOffset(EVENTS_PER_PAGE),
    select: ({ pages }) => joinPages(pages, 'event_key'),
  });
