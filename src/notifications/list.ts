import { useInfiniteQuery, type InfiniteData } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { notificationKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import type { NotificationRecord } from './record';
import { NOTIFICATION_SELECT } from './selects';

const ROWS_PER_PAGE = 20;

async function fetchPage(userId: string, page: number): Promise<NotificationRecord[]> {
  const start = page * ROWS_PER_PAGE;
  const { data, error } = await supabase
    .from('notifications')
    .select(NOTIFICATION_SELECT)
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
    .range(start, start + ROWS_PER_PAGE - 1);
  if (error) throw error;
  return data;
}

/** What arrives between two pages pushes the end of the first into the second. */
function withoutRepeats(list: InfiniteData<NotificationRecord[]>) {
  const seen = new Set<string>();
  const isNew = ({ id }: NotificationRecord) => !seen.has(id) && seen.add(id);
  return { ...list, pages: list.pages.map((page) => page.filter(isNew)) };
}

/** The person's notifications, newest first. */
export function useNotifications() {
  const userId = useUserId();
  return useInfiniteQuery({
    queryKey: notificationKeys.list(userId),
    queryFn: ({ pageParam }) => fetchPage(userId!, pageParam),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (last.length === ROWS_PER_PAGE ? pages.length : undefined),
    select: withoutRepeats,
    enabled: userId !== null,
  });
}
