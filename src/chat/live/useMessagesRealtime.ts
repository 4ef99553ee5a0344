import { useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

import type { Tables } from '@/data/backend/database.types';
import { fetchNewestIds, rereadMessages } from '@/data/conversations/messages';
import { invalidate } from '@/data/invalidate';
import { chatKeys } from '@/data/query-keys';
import { readAgain } from '@/data/read-again';
import { useUserId } from '@/data/session';
import { keepChannel } from '@/notifications/live/keep-channel';

import { appendMessage, readStored } from './arrivals';

const BURST_MS = 1000;

type Row = Tables<'messages'>;

/** The service can lose changes without a word. Only then is the history read again. */
async function findLost(cache: QueryClient, conversationId: string) {
  const newest = await fetchNewestIds(conversationId);
  const held = new Set(readStored(cache, conversationId).map(({ id }) => id));
  if (!newest?.every((id) => held.has(id))) await rereadMessages(cache, conversationId);
}

function followConversation(
  cache: QueryClient,
  conversationId: string,
  userId: string,
  onReceive: (row: Row) => void,
) {
  let search: ReturnType<typeof setTimeout> | undefined;

  function hear(row: Row) {
    clearTimeout(search);
    search = setTimeout(() => void findLost(cache, conversationId), BURST_MS);
    // The feed brings no embeds, so these messages have to be read.
    if (row.offer_id || row.review_id || row.shared_listing_id) {
      void rereadMessages(cache, conversationId);
    } else {
      const embeds = { listing_offers: null, listing_review: null, shared_listing: null };
      appendMessage(cache, { ...row, ...embeds });
    }
    if (row.offer_id || row.review_id) readAgain(cache, 'deal');
    // Nothing tells here that the listing was held, freed or sold in another chat.
    else invalidate(cache, [chatKeys.conversation(conversationId)]);
    // Written on another device, perhaps, while the list stands beside the thread.
    if (row.sender_id === userId) invalidate(cache, [chatKeys.conversationsAll]);
    else onReceive(row);
  }

  function catchUp() {
    void rereadMessages(cache, conversationId);
    invalidate(cache, [chatKeys.conversation(conversationId)]);
  }

  const inserts = {
    event: 'INSERT',
    schema: 'public',
    table: 'messages',
    filter: `conversation_id=eq.${conversationId}`,
  } as const;
  const close = keepChannel(
    `conv:${conversationId}`,
    (channel) => channel.on<Row>('postgres_changes', inserts, (change) => hear(change.new)),
    catchUp,
  );
  // Not only once the feed stands: some networks let none through.
  void cache.invalidateQueries(
    { queryKey: chatKeys.messages(conversationId) },
    { cancelRefetch: false },
  );

  const returns = AppState.addEventListener('change', (state) => {
    if (state === 'active') catchUp();
  });

  return () => {
    returns.remove();
    clearTimeout(search);
    close();
    // What came in the last moment was neither marked read nor counted.
    readAgain(cache, 'chats');
  };
}

/**
 * Brings a conversation's new messages, and what they change, for as long as it is given one.
 * `onReceive` hears of each that somebody else writes meanwhile.
 */
export function useMessagesRealtime(
  conversationId: string | undefined,
  onReceive: (message: Row) => void,
) {
  const cache = useQueryClient();
  const userId = useUserId();
  const receive = useEffectEvent(onReceive);
  useEffect(() => {
    if (!conversationId || !userId) return;
    return followConversation(cache, conversationId, userId, (row) => receive(row));
  }, [cache, conversationId, userId]);
}
