import { useQuery, type QueryClient } from '@tanstack/react-query';

import { supabase } from '../backend';
import { chatKeys } from '../query-keys';
import { useUserId } from '../session';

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
    meta: { shows: ['chats'] },
    queryFn: fetchUnreadCounts,
    enabled: enabled && userId !== null,
  });
}

export const totalUnread = (counts: UnreadCountMap = {}) =>
  Object.values(counts).reduce((sum, unread) => sum + unread, 0);

export function clearConversationUnreadCount(cache: QueryClient, conversationId: string) {
  cache.setQueriesData<UnreadCountMap>({ queryKey: chatKeys.unreadCountsAll }, (counts) =>
    counts && counts[conversationId] !== 0 ? { ...counts, [conversationId]: 0 } : undefined,
  );
}
