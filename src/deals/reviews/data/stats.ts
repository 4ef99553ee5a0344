import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { reviewKeys } from '@/data/query-keys';
import { REVIEW_STATS_SELECT } from '@/deals/selects';

async function fetchReviewStats(profileId: string) {
  const { data, error } = await supabase
    .from('profile_review_stats')
    .select(REVIEW_STATS_SELECT)
    .eq('profile_id', profileId)
    .maybeSingle();
  if (error) throw error;
  return data ?? { profile_id: profileId, rating_count: 0, rating_average: 0, positive_count: 0 };
}

type ReviewStats = Awaited<ReturnType<typeof fetchReviewStats>>;

export const useProfileReviewStats = (profileId?: string | null) =>
  useQuery<ReviewStats>({
    queryKey: reviewKeys.stats(profileId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchReviewStats(profileId!),
    enabled: Boolean(profileId),
  });
