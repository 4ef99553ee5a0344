import {
  useMutation,
  useQueryClient,
  type InfiniteData,
  type QueryClient,
} from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { notificationKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import type { NotificationRecord } from './record';

export function refreshNotifications(cache: QueryClient, userId: string | null) {
  void cache.invalidateQueries({ queryKey: notificationKeys.list(userId) });
  void cache.invalidateQueries({ queryKey: notificationKeys.unreadCount(userId) });
}

/** One notification, or without an id all of them. A row that was read before keeps its first time. */
export async function markRead(userId: string | null, id: string | void) {
  if (userId === null) throw new Error('not_authenticated');
  const { error } = await supabase
    .from('notifications')
    .update({ read_at: new Date().toISOString() })
    .match(id === undefined ? { user_id: userId } : { id, user_id: userId })
    .is('read_at', null);
  if (error) throw error;
}

function useMarkRead<Id extends string | void>() {
  const cache = useQueryClient();
  const userId = useUserId();
  const listKey = notificationKeys.list(userId);
  const countKey = notificationKeys.unreadCount(userId);

  return useMutation({
    mutationFn: (id: Id) => markRead(userId, id),

    async onMutate(id) {
      await Promise.all([listKey, countKey].map((queryKey) => cache.cancelQueries({ queryKey })));
      const previousList = cache.getQueryData<InfiniteData<NotificationRecord[]>>(listKey);
      const previousCount = cache.getQueryData<number>(countKey);
      const isAll = id === undefined;
      const isMarked = (row: NotificationRecord) => !row.read_at && (isAll || row.id === id);
      if (previousList?.pages.flat().some(isMarked)) {
        const read_at = new Date().toISOString();
        const pages = previousList.pages.map((page) =>
          page.map((row) => (isMarked(row) ? { ...row, read_at } : row)),
        );
        cache.setQueryData(listKey, { ...previousList, pages });
        if (!isAll) cache.setQueryData(countKey, Math.max(0, (previousCount ?? 0) - 1));
      }
      if (isAll) cache.setQueryData(countKey, 0);
      return { previousList, previousCount };
    },

    onError(_error, _id, kept) {
      cache.setQueryData(listKey, kept?.previousList);
      cache.setQueryData(countKey, kept?.previousCount);
    },

    onSettled: () => refreshNotifications(cache, userId),
  });
}

export const useMarkNotificationRead = () => useMarkRead<string>();

export const useMarkAllNotificationsRead = () => useMarkRead<void>();
