import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import { invalidate } from '@/data/invalidate';
import { UNTIL_READ } from '@/data/load-state';
import { followKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { useOptimisticChange } from '@/data/useOptimisticChange';

type PrivacyPreferences = { followListsPublic: boolean };

export const DEFAULT_PRIVACY: PrivacyPreferences = { followListsPublic: true };

const privacyKey = (userId: string | null) => ['privacy-preferences', userId];

export function usePrivacyPreferences() {
  const userId = useUserId();
  return useQuery({
    ...UNTIL_READ,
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

/** Only the change is sent: the copy on this device may be missing, or older than another's choices. */
export function useUpdatePrivacyPreferences() {
  const userId = useUserId();
  return useOptimisticChange({
    queryKey: privacyKey(userId),
    async send({ followListsPublic }: Partial<PrivacyPreferences>) {
      if (userId === null) throw new Error('not_authenticated');
      const choice = { user_id: userId, follow_lists_public: followListsPublic };
      await answerOf(() => supabase.from('privacy_preferences').upsert(choice));
    },
    patch: (shown: PrivacyPreferences = DEFAULT_PRIVACY, change) => ({ ...shown, ...change }),
    refresh: (cache) => invalidate(cache, [followKeys.listAll]),
  });
}
