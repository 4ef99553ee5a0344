import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';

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
  const cached = () => cache.getQueryData<GuidanceId[]>(queryKey);

  return useMutation({
    async onMutate(id: GuidanceId) {
      await cache.cancelQueries({ queryKey });
      const before = cached() ?? [];
      cache.setQueryData(queryKey, including(before, id));
      return before;
    },
    async mutationFn(id: GuidanceId) {
      if (userId === null) throw new Error('not_authenticated');
      const { error } = await supabase
        .from('guidance_dismissals')
        .upsert({ user_id: userId, dismissed: including(cached(), id) });
      if (error) throw error;
    },
    onError: (_error, _id, before) => void cache.setQueryData(queryKey, before),
    onSettled: () => void cache.invalidateQueries({ queryKey }),
  });
}
