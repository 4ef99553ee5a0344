import { useMutation, useQueryClient, type QueryKey } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import type { Database } from '@/data/backend/database.types';
import { invalidate } from '@/data/invalidate';
import {
  chatKeys,
  discoveryKeys,
  favoriteKeys,
  followKeys,
  invalidateProfileOverview,
  listingKeys,
  profileKeys,
  publicProfileKeys,
} from '@/data/query-keys';
import { useUserId } from '@/data/session';

/** Beyond the profile itself: whatever shows the person's own name or avatar. */
export const BYLINE_KEYS: readonly QueryKey[] = [
  listingKeys.all,
  discoveryKeys.searchAll,
  discoveryKeys.similarAll,
  favoriteKeys.all,
  followKeys.listAll,
  publicProfileKeys.activityAll,
  ['profile-reviews'],
  ['written-reviews'],
  ['sale-review-detail'],
  chatKeys.conversationsAll,
  ['conversation'],
];

/** After a write: reads the person's profile anew, and what else it changed. */
export function useRefreshProfile() {
  const cache = useQueryClient();
  const userId = useUserId();
  return (alsoChanged: readonly QueryKey[] = []) => {
    invalidate(cache, [profileKeys.mine(userId), publicProfileKeys.detail(userId), ...alsoChanged]);
    void invalidateProfileOverview(cache);
  };
}

type ProfilePatch = Database['public']['Tables']['profiles']['Update'];

/** Fails unless exactly one row was changed: an update that matches none is no error by itself. */
export const updateProfile = (userId: string, patch: ProfilePatch) =>
  answerOf(() => supabase.from('profiles').update(patch).eq('id', userId).select('id').single());

// One after the other, so that the last save of a field is the one that stays.
const scope = { id: 'profile-fields' };

export function useUpdateProfileField() {
  const userId = useUserId();
  const refresh = useRefreshProfile();
  return useMutation({
    scope,
    async mutationFn(patch: ProfilePatch) {
      if (!userId) throw new Error('authentication_required');
      await updateProfile(userId, patch);
    },
    // Also after a failure: perhaps only the answer was lost.
    onSettled(_row, _error, patch) {
      const isRenamed = 'username' in patch || 'display_name' in patch;
      refresh([profileKeys.usernameStatus(userId), ...(isRenamed ? BYLINE_KEYS : [])]);
    },
  });
}

/** The topics become the person's interests, in this order. */
export function useReplaceProfileInterests() {
  const userId = useUserId();
  const refresh = useRefreshProfile();
  return useMutation({
    scope,
    async mutationFn(topicIds: number[]) {
      if (!userId) throw new Error('authentication_required');
      await answerOf(() => supabase.rpc('replace_profile_interests', { p_topic_ids: topicIds }));
    },
    onSettled: () => refresh([discoveryKeys.homeAll, discoveryKeys.suggestedKeywordsAll]),
  });
}
