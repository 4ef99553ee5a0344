import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import {
  CONVERSATION_LIST_SELECT,
  CONVERSATION_SELECT,
  type Conversation,
  type ConversationListRow,
  type Message,
} from './records';

async function fetchConversations(): Promise<ConversationListRow[]> {
  const { data, error } = await supabase
    .from('conversations')
    .select(CONVERSATION_LIST_SELECT)
    .order('last_message_at', { ascending: false })
    .order('created_at', { referencedTable: 'messages', ascending: false })
    .limit(1, { referencedTable: 'messages' });
  if (error) throw error;
  return data;
}

/** The signed-in person's chats, the latest activity first. */
export function useConversations({ enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: chatKeys.conversations(userId),
    meta: { shows: ['deal', 'chats'] },
    queryFn: fetchConversations,
    enabled: enabled && userId !== null,
  });
}

/**
 * Puts a chat that is being read or written in where its new message belongs, ahead of the list's
 * next read. What was unread in it stays so: a photo may be stored long after its thread was left.
 */
export function bringChatToTop(cache: QueryClient, message: Message) {
  const { conversation_id, created_at } = message;
  const lists = { queryKey: chatKeys.conversationsAll };
  cache.setQueriesData<ConversationListRow[]>(lists, (chats) => {
    const chat = chats?.find(({ id }) => id === conversation_id);
    const lastAt = Date.parse(chat?.last_message_at ?? created_at);
    if (!chats || !chat || lastAt >= Date.parse(created_at)) return;
    const readOn = (readAt: string) => (Date.parse(readAt) < lastAt ? readAt : created_at);
    const latest = {
      ...chat,
      messages: [message],
      last_message_at: created_at,
      buyer_last_read_at: readOn(chat.buyer_last_read_at),
      seller_last_read_at: readOn(chat.seller_last_read_at),
    };
    return [latest, ...chats.filter((each) => each !== chat)];
  });
  // An answer that is under way may be older than the message, and would put the chat back.
  if (cache.isFetching(lists)) void cache.invalidateQueries(lists);
}

async function fetchConversation(conversationId: string): Promise<Conversation> {
  const { data, error } = await supabase
    .from('conversations')
    .select(CONVERSATION_SELECT)
    .eq('id', conversationId)
    .single();
  if (error) throw error;
  return data;
}

/** Starts from the chat's row in the list, when that has been read. */
export function useConversation(conversationId: string | undefined) {
  const cache = useQueryClient();
  const userId = useUserId();
  const list = () => cache.getQueryState<ConversationListRow[]>(chatKeys.conversations(userId));
  return useQuery({
    queryKey: chatKeys.conversation(conversationId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchConversation(conversationId!),
    enabled: Boolean(conversationId && userId),
    initialData: () => list()?.data?.find(({ id }) => id === conversationId),
    initialDataUpdatedAt: () => list()?.dataUpdatedAt,
  });
}

async function fetchListingConversation(listingId: string, buyerId: string) {
  const { data, error } = await supabase
    .from('conversations')
    .select('id')
    .eq('listing_id', listingId)
    .eq('buyer_id', buyerId)
    .maybeSingle();
  if (error) throw error;
  return data?.id ?? null;
}

/** The id of the signed-in person's chat about a listing, as its buyer; null when there is none. */
export function useMyListingConversation(listingId: string | undefined, { enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: [...chatKeys.aboutListing(listingId), userId],
    queryFn: () => fetchListingConversation(listingId!, userId!),
    enabled: enabled && Boolean(listingId && userId),
  });
}

/** The read was answered, but without a row: a conversation is deleted with either side's account. */
export const isConversationGone = (error: unknown) =>
  (error as { code?: string } | null)?.code === 'PGRST116';
