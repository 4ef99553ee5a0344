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

/** A row that was read before keeps its first time. */
export async function markRead(userId: string | null, id: string) {
  if (userId === null) throw new Error('not_authenticated');
  const { error } = await supabase
    .from('notifications')
    .update({ read_at: new Date().toISOString() })
    .match({ id, user_id: userId })
    .is('read_at', null);
  if (error) throw error;
}

export function useMarkNotificationRead() {
  const cache = useQueryClient();
  const userId = useUserId();
  const listKey = notificationKeys.list(userId);
  const countKey = notificationKeys.unreadCount(userId);

  return useMutation({
    mutationFn: (id: string) => markRead(userId, id),

    async onMutate(id) {
      await Promise.all([listKey, countKey].map((queryKey) => cache.cancelQueries({ queryKey })));
      const previousList = cache.getQueryData<InfiniteData<NotificationRecord[]>>(listKey);
      const previousCount = cache.getQueryData<number>(countKey);
      const isTheUnreadOne = (row: NotificationRecord) => row.id === id && !row.read_at;
      if (previousList?.pages.flat().some(isTheUnreadOne)) {
        const read_at = new Date().toISOString();
        const pages = previousList.pages.map((page) =>
          page.map((row) => (isTheUnreadOne(row) ? { ...row, read_at } : row)),
        );
        cache.setQueryData(listKey, { ...previousList, pages });
        cache.setQueryData(countKey, Math.max(0, (previousCount ?? 0) - 1));
      }
      return { previousList, previousCount };
    },

    onError(_error, _id, kept) {
      cache.setQueryData(listKey, kept?.previousList);
      cache.setQueryData(countKey, kept?.previousCount);
    },

    onSettled: () => refreshNotifications(cache, userId),
  });
}
