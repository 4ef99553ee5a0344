import { useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useOptimisticChange } from '@/data/useOptimisticChange';

import { isGuidanceId, type GuidanceId } from './catalogue';

const dismissalsKey = (userId: string | null) => ['guidance-dismissals', userId] as const;

const including = (dismissed: GuidanceId[] = [], id: GuidanceId) =>
  dismissed.includes(id) ? dismissed : [...dismissed, id];

async function fetchDismissals(userId: string): Promise<GuidanceId[]> {
  const { data, error } = await supabase
    .from('guidance_dismissals')
    .select('dismissed')
    .eq('user_id', userId)
    .maybeSingle();
  if (error) throw error;
  return data?.dismissed.filter(isGuidanceId) ?? [];
}

function useGuidanceDismissals() {
  const userId = useUserId();
  return useQuery({
    queryKey: dismissalsKey(userId),
    queryFn: () => fetchDismissals(userId!),
    enabled: userId !== null,
    staleTime: Infinity,
  });
}

/** Whether the person has hidden a tip, and whether that is known. A failed read hides nothing. */
export function useGuidanceState(id: GuidanceId) {
  const isGuest = useUserId() === null;
  const dismissals = useGuidanceDismissals();
  return {
    dismissed: dismissals.data?.includes(id) ?? false,
    settled: isGuest || dismissals.data !== undefined || hasLoadFailed(dismissals),
  };
}

/** Hides a tip for good, on every device; when that fails the tip comes back without a word. */
export function useDismissGuidance() {
  const cache = useQueryClient();
  const userId = useUserId();
  const queryKey = dismissalsKey(userId);
  return useOptimisticChange({
    queryKey,
    async send(id: GuidanceId) {
      if (userId === null) throw new Error('not_authenticated');
      const dismissed = including(cache.getQueryData(queryKey), id);
      const { error } = await supabase
        .from('guidance_dismissals')
        .upsert({ user_id: userId, dismissed });
      if (error) throw error;
    },
    patch: including,
  });
}
