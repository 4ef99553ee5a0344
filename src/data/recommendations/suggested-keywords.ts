import { useQuery } from '@tanstack/react-query';

import { supabase } from '../backend';
import { useActiveLocation } from '../location/active-location';
import { discoveryKeys } from '../query-keys';
import { ensureRecommendationSession } from './recommendation-session';

const STALE_TIME_MS = 10 * 60 * 1000;

export function useSuggestedKeywords({ enabled = true } = {}) {
  const { location } = useActiveLocation();
  return useQuery({
    queryKey: discoveryKeys.suggestedKeywords(location?.lat, location?.lng),
    queryFn: async () => {
      const { data, error } = await supabase.rpc('suggest_search_keywords', {
        p_session_id: await ensureRecommendationSession(),
        p_lat: location?.lat,
        p_lng: location?.lng,
      });
      if (error) throw error;
      return data;
    },
    staleTime: STALE_TIME_MS,
    enabled,
  });
}
