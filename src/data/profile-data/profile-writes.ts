import {
  useMutation,
  useQueryClient,
  type QueryClient,
  type QueryKey,
} from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import type { Database } from '@/data/backend/database.types';
import { invalidate } from '@/data/invalidate';
import { patchFeedRows } from '@/data/listings/feed-caches';
import type { ListingCardRow } from '@/data/listings/listing';
import {
  chatKeys,
  discoveryKeys,
  favoriteKeys,
  followKeys,
  INTEREST_TOPICS_KEY,
  invalidateProfileOverview,
  listingKeys,
  profileKeys,
  publicProfileKeys,
} from '@/data/query-keys';
import { useUserId } from '@/data/session';

import type { InterestTopic, ProfileRow } from '.';
import { OWN_PROFILE_SELECT } from './selects';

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

/** On the person's own cards, also in a long feed, which isn't read again for it. */
function showInFeeds(cache: QueryClient, userId: string | null, stored: Partial<ProfileRow>) {
  const { username, display_name, avatar_url } = stored;
  const byline = {
    ...(username && { seller_username: username }),
    ...(display_name !== undefined && { seller_display_name: display_name }),
    ...(avatar_url !== undefined && { seller_avatar_url: avatar_url }),
  };
  patchFeedRows<ListingCardRow>(cache, (row) =>
    row.seller_id === userId ? { ...row, ...byline } : row,
  );
}

/**
 * After a write: reads the person's profile anew, and what else it changed. What is known to be stored
 * shows at once, or the field that is opened again on a slow network would bring the old value back.
 */
export function useRefreshProfile() {
  const cache = useQueryClient();
  const userId = useUserId();
  return (alsoChanged: readonly QueryKey[] = [], stored?: Partial<ProfileRow>) => {
    const key = profileKeys.mine(userId);
    if (stored) {
      cache.setQueryData<ProfileRow>(key, (profile) => profile && { ...profile, ...stored });
      showInFeeds(cache, userId, stored);
    }
    invalidate(cache, [key, publicProfileKeys.detail(userId), ...alsoChanged]);
    void invalidateProfileOverview(cache);
  };
}

type ProfilePatch = Database['public']['Tables']['profiles']['Update'];

/**
 * Answers the profile as it is now. Fails unless exactly one row was changed: an update that matches
 * none is no error by itself.
 */
export const updateProfile = (userId: string, patch: ProfilePatch) =>
  answerOf(() =>
    supabase.from('profiles').update(patch).eq('id', userId).select(OWN_PROFILE_SELECT).single(),
  );

// One after the other, so that the last save of a field is the one that stays.
const scope = { id: 'profile-fields' };

export function useUpdateProfileField() {
  const userId = useUserId();
  const refresh = useRefreshProfile();
  return useMutation({
    scope,
    async mutationFn(patch: ProfilePatch) {
      if (!userId) throw new Error('authentication_required');
      return updateProfile(userId, patch);
    },
    // Also after a failure: perhaps only the answer was lost.
    onSettled(profile, _error, patch) {
      const isRenamed = 'username' in patch || 'display_name' in patch;
      refresh(
        [profileKeys.usernameStatus(userId), ...(isRenamed ? BYLINE_KEYS : [])],
        profile ?? undefined,
      );
    },
  });
}

/** The topics become the person's interests, in this order. */
export function useReplaceProfileInterests() {
  const cache = useQueryClient();
  const userId = useUserId();
  const refresh = useRefreshProfile();
  return useMutation({
    scope,
    async mutationFn(topicIds: number[]) {
      if (!userId) throw new Error('authentication_required');
      await answerOf(() => supabase.rpc('replace_profile_interests', { p_topic_ids: topicIds }));
    },
    onSettled(_answer, error, topicIds) {
      const topics = cache.getQueryData<InterestTopic[]>(INTEREST_TOPICS_KEY);
      const profile_interests = topicIds.flatMap((topic_id, sort_order) => {
        const interest_topics = topics?.find(({ id }) => id === topic_id);
        return interest_topics ? [{ topic_id, sort_order, interest_topics }] : [];
      });
      refresh(
        [discoveryKeys.homeAll, discoveryKeys.suggestedKeywordsAll],
        error ? undefined : { profile_interests },
      );
    },
  });
}
