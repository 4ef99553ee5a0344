import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { hasCompleteListingCard } from '@/data/listings/listing';
import { queryClient } from '@/data/query-client';
import { historyKeys, invalidateProfileOverview, profileKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { withMeetupPlaceName } from './listing-list-row';
import { HISTORY_SELECT } from './selects';

/** Puts the listing first in the signed-in person's history. */
export async function recordListingView(listingId: string) {
  const { error } = await supabase.rpc('record_listing_view', { p_listing_id: listingId });
  if (error) throw error;
  void queryClient.invalidateQueries({ queryKey: historyKeys.all });
  void invalidateProfileOverview(queryClient);
}

async function fetchViewHistory(userId: string) {
  const { data, error } = await supabase
    .from('listing_view_history')
    .select(HISTORY_SELECT)
    .eq('user_id', userId)
    .in('listings.status', ['active', 'sold'])
    .order('viewed_at', { ascending: false });
  if (error) throw error;
  return data.flatMap(({ viewed_at, listings: listing }) =>
    hasCompleteListingCard(listing) ? [{ ...withMeetupPlaceName(listing), viewed_at }] : [],
  );
}

/** The listings that the signed-in person opened, the latest first. */
export function useViewHistory() {
  const userId = useUserId();
  return useQuery({
    queryKey: historyKeys.list(userId),
    queryFn: () => fetchViewHistory(userId!),
    enabled: userId !== null,
  });
}

export function useClearViewHistory() {
  const cache = useQueryClient();
  const userId = useUserId();
  const queryKey = historyKeys.list(userId);

  return useMutation({
    async mutationFn() {
      if (userId === null) throw new Error('Authentication required');
      const { error } = await supabase.from('listing_view_history').delete().eq('user_id', userId);
      if (error) throw error;
    },
    async onSuccess() {
      await cache.cancelQueries({ queryKey });
      cache.setQueryData(queryKey, []);
    },
    onSettled() {
      void cache.invalidateQueries({ queryKey });
      void cache.invalidateQueries({ queryKey: profileKeys.activityCounts(userId) });
      void invalidateProfileOverview(cache);
    },
  });
}
