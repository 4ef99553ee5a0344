import { useInfiniteQuery, useQuery } from '@tanstack/react-query';

import { supabase } from '../backend';
import { ensureThere } from '../backend/already-there';
import { answerOf } from '../backend/answer-of';
import { matchErrorCode } from '../backend/error-codes';
import { invalidate } from '../invalidate';
import { joinPages, nextOffset } from '../pages';
import { PROFILE_HEADER_SELECT } from '../profile-data/selects';
import {
  followKeys,
  PROFILE_OVERVIEW_QUERY_KEY,
  profileKeys,
  publicProfileKeys,
} from '../query-keys';
import { useUserId } from '../session';
import { useOptimisticChange } from '../useOptimisticChange';

const ROWS_PER_PAGE = 20;

/** Of what is known, and of the changes under way. */
export const isFollowingKey = (followerId: string | null, userId?: string | null) =>
  ['is-following', followerId, userId] as const;

async function fetchIsFollowing(followerId: string, userId: string) {
  const { data, error } = await supabase
    .from('user_follows')
    .select('following_id')
    .eq('follower_id', followerId)
    .eq('following_id', userId)
    .maybeSingle();
  if (error) throw error;
  return data !== null;
}

/** Whether the signed-in person follows the user. An answer that came with a list row is not asked for again. */
export function useIsFollowing(userId?: string | null, initialIsFollowing?: boolean) {
  const ownId = useUserId();
  return useQuery({
    queryKey: isFollowingKey(ownId, userId),
    queryFn: () => fetchIsFollowing(ownId!, userId!),
    enabled: ownId !== null && Boolean(userId) && userId !== ownId,
    ...(initialIsFollowing !== undefined && {
      initialData: initialIsFollowing,
      staleTime: Infinity,
    }),
  });
}

async function writeFollow(followerId: string | null, userId: string, follow: boolean) {
  if (followerId === null) throw new Error('Authentication required');
  const pair = { follower_id: followerId, following_id: userId };
  if (follow) return ensureThere(() => supabase.from('user_follows').insert(pair));
  await answerOf(() => supabase.from('user_follows').delete().match(pair));
}

/** Follows the user or stops it. Every button for the user shows the new state at once. */
export function useToggleFollow(userId: string) {
  const ownId = useUserId();
  return useOptimisticChange({
    queryKey: isFollowingKey(ownId, userId),
    send: (follow: boolean) => writeFollow(ownId, userId, follow),
    patch: (_shown: boolean | undefined, follow) => follow,
    refresh(cache) {
      invalidate(cache, [
        publicProfileKeys.detail(userId),
        profileKeys.all,
        followKeys.feedAll,
        [PROFILE_OVERVIEW_QUERY_KEY],
      ]);
      // A list on screen keeps its rows and their order.
      void cache.invalidateQueries({ queryKey: followKeys.listAll, refetchType: 'none' });
    },
  });
}

export type FollowListKind = 'followers' | 'following';

async function fetchFollowList(kind: FollowListKind, offset: number, userId?: string | null) {
  const { data, error } = await supabase.rpc('get_follow_list', {
    p_kind: kind,
    p_limit: ROWS_PER_PAGE,
    p_offset: offset,
    ...(userId && { p_user_id: userId }),
  });
  if (error) throw error;
  return data;
}

export type FollowListRow = Awaited<ReturnType<typeof fetchFollowList>>[number];

/** Whether the list can't be read because its owner hides it. */
export const isFollowListsPrivate = (error: unknown) =>
  matchErrorCode(error, { follow_lists_private: true }) ?? false;

/** Who follows the user or whom the user follows; without a user, the signed-in person's own lists. */
export function useFollowList(kind: FollowListKind, userId?: string | null) {
  const ownId = useUserId();
  return useInfiniteQuery({
    queryKey: followKeys.list(ownId, kind, userId),
    queryFn: ({ pageParam }) => fetchFollowList(kind, pageParam, userId),
    initialPageParam: 0,
    getNextPageParam: nextOffset(ROWS_PER_PAGE),
    select: ({ pages }) => joinPages(pages, 'profile_id'),
    enabled: ownId !== null,
    retry: (failures, error) => failures < 2 && !isFollowListsPrivate(error),
  });
}

async function fetchPublicProfileHeader(profileId: string) {
  const { data, error } = await supabase
    .from('profiles')
    .select(PROFILE_HEADER_SELECT)
    .eq('id', profileId)
    .single();
  if (error) throw error;
  return data;
}

export const usePublicProfileHeader = (profileId?: string | null) =>
  useQuery({
    queryKey: publicProfileKeys.header(profileId),
    queryFn: () => fetchPublicProfileHeader(profileId!),
    enabled: Boolean(profileId),
  });
