import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import { UNTIL_READ } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useOptimisticChange } from '@/data/useOptimisticChange';

import { PUSH_PREFERENCES_SELECT } from './selects';

/** What somebody gets who never chose. */
const ALL_ON = {
  messages: true,
  offers: true,
  reviews: true,
  follows: true,
  wishlist: true,
  engagement: true,
};

type PushPreferences = typeof ALL_ON;

const keyOf = (userId: string | null) => ['push-preferences', userId] as const;

async function fetchPushPreferences(userId: string): Promise<PushPreferences> {
  const { data, error } = await supabase
    .from('push_preferences')
    .select(PUSH_PREFERENCES_SELECT)
    .eq('user_id', userId)
    .maybeSingle();
  if (error) throw error;
  return data ?? ALL_ON;
}

export function usePushPreferences() {
  const userId = useUserId();
  return useQuery({
    ...UNTIL_READ,
    queryKey: keyOf(userId),
    queryFn: () => fetchPushPreferences(userId!),
    enabled: userId !== null,
  });
}

/** Only the change is sent: the copy on this device may be missing, or older than another's choices. */
async function savePushPreferences(userId: string | null, change: Partial<PushPreferences>) {
  if (userId === null) throw new Error('not_authenticated');
  const choice = { ...change, user_id: userId };
  await answerOf(() => supabase.from('push_preferences').upsert(choice));
}

export function useUpdatePushPreferences() {
  const userId = useUserId();
  return useOptimisticChange({
    queryKey: keyOf(userId),
    send: (change: Partial<PushPreferences>) => savePushPreferences(userId, change),
    patch: (preferences: PushPreferences = ALL_ON, change) => ({ ...preferences, ...change }),
  });
}
