import { onlineManager, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState } from 'react-native';

import { supabase } from '@/data/backend';
import type { Message } from '@/data/conversations/records';
import {
  clearConversationUnreadCount,
  type UnreadCountMap,
} from '@/data/conversations/unread-counts';
import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { readNewestStored } from './arrivals';

/** A burst of messages is marked read once, this long after its last. */
const READ_DELAY_MS = 120;
const UNREAD_COUNTS = { queryKey: chatKeys.unreadCountsAll };

/** Counts that were read before the mark arrived hold the old number, or are about to. */
const mayCountAsUnread = (cache: QueryClient, conversationId: string) =>
  cache.isFetching(UNREAD_COUNTS) > 0 ||
  cache
    .getQueriesData<UnreadCountMap>(UNREAD_COUNTS)
    .some(([, counts]) => counts?.[conversationId]);

async function markRead(cache: QueryClient, conversationId: string) {
  const { error } = await supabase.rpc('mark_conversation_read', {
    p_conversation_id: conversationId,
    // As the backend wrote it: a date would cut its microseconds, and the message stay unread.
    p_read_until: readNewestStored(cache, conversationId)?.created_at,
  });
  if (error || mayCountAsUnread(cache, conversationId)) void cache.invalidateQueries(UNREAD_COUNTS);
  // The list is read now only where it stands beside the thread.
  if (!error) void cache.invalidateQueries({ queryKey: chatKeys.conversationsAll });
}

/** For as long as it is given a conversation, what these messages of it show counts as read. */
export function useMarkConversationRead(conversationId: string | undefined, messages: Message[]) {
  const cache = useQueryClient();
  const userId = useUserId();
  const newest = messages.find(({ sender_id }) => sender_id !== userId)?.id;

  useEffect(() => {
    if (!conversationId || !newest) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function markSoon() {
      // Nobody sees what arrives in a hidden tab, or on a phone that was put away.
      if (AppState.currentState === 'background') return;
      clearConversationUnreadCount(cache, conversationId!);
      clearTimeout(timer);
      timer = setTimeout(() => void markRead(cache, conversationId!), READ_DELAY_MS);
    }
    markSoon();
    const returns = AppState.addEventListener('change', markSoon);
    // What was read without a network was not marked.
    const stopListening = onlineManager.subscribe((isOnline) => {
      if (isOnline) markSoon();
    });
    return () => {
      returns.remove();
      stopListening();
      clearTimeout(timer);
    };
  }, [cache, conversationId, newest]);
}
