import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { publicProfileKeys } from '@/data/query-keys';

type PublicProfileSummary = {
  response_responded_count: number | null;
  response_median_seconds: number | null;
  phone_verified_at: string | null;
};

async function fetchSummary(profileId: string): Promise<PublicProfileSummary | null> {
  const { data, error } = await supabase.rpc('get_public_profile_summary', {
    p_profile_id: profileId,
  });
  if (error) throw error;
  return data[0] ?? null;
}

/** How fast a person replies, and whether their phone is verified. */
export const usePublicProfileSummary = (profileId?: string | null) =>
  useQuery({
    queryKey: publicProfileKeys.summary(profileId),
    queryFn: () => fetchSummary(profileId!),
    enabled: Boolean(profileId),
  });
