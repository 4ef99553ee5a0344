import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';
import { followKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

type PrivacyPreferences = { followListsPublic: boolean };

export const DEFAULT_PRIVACY: PrivacyPreferences = { followListsPublic: true };

const privacyKey = (userId: string | null) => ['privacy-preferences', userId];

export function usePrivacyPreferences() {
  const userId = useUserId();
  return useQuery({
    queryKey: privacyKey(userId),
    async queryFn(): Promise<PrivacyPreferences> {
      const { data, error } = await supabase
        .from('privacy_preferences')
        .select('follow_lists_public')
        .eq('user_id', userId!)
        .maybeSingle();
      if (error) throw error;
      return data ? { followListsPublic: data.follow_lists_public } : DEFAULT_PRIVACY;
    },
    enabled: userId !== null,
  });
}

// The last tap has to be the one that stays.
const inOrder = createOrder();

/** What the backend held before the writes that are under way, or took from one of them. */
let saved = DEFAULT_PRIVACY;

export function useUpdatePrivacyPreferences() {
  const cache = useQueryClient();
  const userId = useUserId();
  const queryKey = privacyKey(userId);
  const isAlone = () => cache.isMutating({ mutationKey: queryKey }) === 1;

  return useMutation({
    mutationKey: queryKey,
    onMutate(patch: Partial<PrivacyPreferences>) {
      void cache.cancelQueries({ queryKey });
      const shown = cache.getQueryData<PrivacyPreferences>(queryKey) ?? DEFAULT_PRIVACY;
      if (isAlone()) saved = shown;
      cache.setQueryData(queryKey, { ...shown, ...patch });
    },
    mutationFn: (patch) =>
      inOrder(async () => {
        if (userId === null) throw new Error('not_authenticated');
        const next = { ...saved, ...patch };
        const { error } = await supabase
          .from('privacy_preferences')
          .upsert({ user_id: userId, follow_lists_public: next.followListsPublic });
        if (error) throw error;
        saved = next;
      }),
    onSettled() {
      // An earlier write must not move the switch under a later tap.
      if (!isAlone()) return;
      cache.setQueryData(queryKey, saved);
      void cache.invalidateQueries({ queryKey });
      void cache.invalidateQueries({ queryKey: followKeys.listAll });
    },
  });
}
