import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

/** Unread messages by conversation. */
export type UnreadCountMap = Record<string, number>;

async function fetchUnreadCounts(): Promise<UnreadCountMap> {
  const { data, error } = await supabase.rpc('conversation_unread_counts');
  if (error) throw error;
  return Object.fromEntries(data.map(({ conversation_id, unread }) => [conversation_id, unread]));
}

export function useConversationUnreadCounts({ enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: chatKeys.unreadCounts(userId),
    queryFn: fetchUnreadCounts,
    enabled: enabled && userId !== null,
  });
}

export const totalUnread = (counts: UnreadCountMap = {}) =>
  Object.values(counts).reduce((sum, unread) => sum + unread, 0);
