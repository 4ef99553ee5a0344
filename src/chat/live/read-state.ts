import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import {
  clearConversationUnreadCount,
  type UnreadCountMap,
} from '@/data/conversations/unread-counts';
import { chatKeys } from '@/data/query-keys';

const UNREAD_COUNTS = { queryKey: chatKeys.unreadCountsAll };

/** Counts that were read before the mark arrived hold the old number, or are about to. */
const mayCountAsUnread = (cache: QueryClient, conversationId: string) =>
  cache.isFetching(UNREAD_COUNTS) > 0 ||
  cache
    .getQueriesData<UnreadCountMap>(UNREAD_COUNTS)
    .some(([, counts]) => counts?.[conversationId]);

export async function markConversationRead(cache: QueryClient, conversationId: string) {
  clearConversationUnreadCount(cache, conversationId);
  const { error } = await supabase.rpc('mark_conversation_read', {
    p_conversation_id: conversationId,
  });
  if (error || mayCountAsUnread(cache, conversationId)) void cache.invalidateQueries(UNREAD_COUNTS);
  // The list is read now only where it stands beside the thread.
  if (!error) void cache.invalidateQueries({ queryKey: chatKeys.conversationsAll });
}

export function useMarkConversationRead() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: (conversationId: string) => markConversationRead(cache, conversationId),
  });
}
