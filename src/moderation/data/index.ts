import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { ensureThere } from '@/data/backend/already-there';
import { answerOf } from '@/data/backend/answer-of';
import { invalidate } from '@/data/invalidate';
import { whileOnline } from '@/data/load-state';
import {
  chatKeys,
  FEED_FAMILIES,
  followKeys,
  presenceKeys,
  PROFILE_OVERVIEW_QUERY_KEY,
  profileKeys,
  publicProfileKeys,
} from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { hideFromFeeds } from '@/listing-cards/feed-writes';

import type { ReportReason, ReportTarget } from './reasons';
import { BLOCKED_USER_SELECT } from './selects';

export * from './account-status';
export * from './reasons';

function signedIn(userId: string | null) {
  if (userId === null) throw new Error('Authentication required');
  return userId;
}

/** Decides only what is shown: the backend checks every moderator's call itself. */
export function useIsModerator({ enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: ['is-moderator', userId],
    async queryFn() {
      const { data, error } = await supabase.rpc('is_moderator');
      if (error) throw error;
      return data === true;
    },
    staleTime: 600_000,
    enabled: enabled && userId !== null,
  });
}

export type ReportInput = {
  targetType: ReportTarget;
  targetId: string;
  reason: ReportReason;
  details: string;
};

export function useReport() {
  const userId = useUserId();
  return useMutation({
    async mutationFn({ targetType, targetId, reason, details }: ReportInput) {
      const report = {
        reporter_id: signedIn(userId),
        target_type: targetType,
        target_id: targetId,
        reason,
        details: details.trim() || null,
      };
      await ensureThere(() => supabase.from('reports').insert(report));
    },
  });
}

async function fetchBlockedUsers(userId: string) {
  const { data, error } = await supabase
    .from('blocked_users')
    .select(BLOCKED_USER_SELECT)
    .eq('blocker_id', userId)
    .order('created_at', { ascending: false });
  if (error) throw error;
  return data;
}

export type BlockedUserRow = Awaited<ReturnType<typeof fetchBlockedUsers>>[number];

export function useBlockedUsers() {
  const userId = useUserId();
  return useQuery({
    queryKey: ['blocked-users', userId],
    queryFn: () => fetchBlockedUsers(userId!),
    enabled: userId !== null,
  });
}

async function fetchIsBlocked(userId: string, otherId: string) {
  const { data, error } = await supabase
    .from('blocked_users')
    .select('blocked_id')
    .eq('blocker_id', userId)
    .eq('blocked_id', otherId)
    .maybeSingle();
  if (error) throw error;
  return data !== null;
}

/** Whether the signed-in person has blocked the other one. */
export function useIsBlocked(otherId?: string | null) {
  const userId = useUserId();
  return useQuery({
    queryKey: ['blocked', userId, otherId],
    queryFn: () => fetchIsBlocked(userId!, otherId!),
    enabled: userId !== null && Boolean(otherId) && otherId !== userId,
  });
}

/** A write on the signed-in person's list of blocked people, after which much looks different. */
function useBlockWrite(write: (userId: string, otherId: string) => Promise<void>) {
  const cache = useQueryClient();
  const userId = useUserId();
  return useMutation({
    mutationFn: async (otherId: string) => write(signedIn(userId), otherId),
    onSettled(_result, _error, otherId) {
      // Nobody's presence may be shown from before.
      cache.setQueriesData({ queryKey: presenceKeys.all }, () => []);
      const changed = [
        ['blocked'],
        ...FEED_FAMILIES,
        chatKeys.conversationsAll,
        publicProfileKeys.all,
        presenceKeys.all,
        // A block also ends the follows between the two.
        ['is-following'],
        followKeys.listAll,
        publicProfileKeys.header(otherId),
        profileKeys.all,
        [PROFILE_OVERVIEW_QUERY_KEY],
      ];
      const list = cache.invalidateQueries({ queryKey: ['blocked-users'] });
      void invalidate(cache, changed);
      // Under way until the list has closed up.
      return whileOnline(list);
    },
  });
}

export function useBlockUser() {
  const cache = useQueryClient();
  return useBlockWrite(async (userId, otherId) => {
    const pair = { blocker_id: userId, blocked_id: otherId };
    await ensureThere(() => supabase.from('blocked_users').insert(pair));
    await hideFromFeeds(cache, ({ seller_id }) => seller_id === otherId);
  });
}

export const useUnblockUser = () =>
  useBlockWrite(async (userId, otherId) => {
    const pair = { blocker_id: userId, blocked_id: otherId };
    await answerOf(() => supabase.from('blocked_users').delete().match(pair));
  });
