import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { notificationKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

async function countUnread(userId: string) {
  const { count, error } = await supabase
    .from('notifications')
    .select('id', { count: 'exact', head: true })
    .eq('user_id', userId)
    .is('read_at', null);
  if (error) throw error;
  return count ?? 0;
}

export function useUnreadNotificationCount({ enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: notificationKeys.unreadCount(userId),
    queryFn: () => countUnread(userId!),
    enabled: enabled && userId !== null,
  });
}
