import { otherParty, type ConversationListRow } from '@/data/conversations/records';

export const CHAT_FILTERS = ['all', 'action', 'buying', 'selling', 'unread'] as const;

export type ChatFilter = (typeof CHAT_FILTERS)[number];

export function isUnreadFor(conversation: ConversationListRow, userId: string) {
  const { buyer_id, buyer_last_read_at, seller_last_read_at, last_message_at } = conversation;
  const readAt = buyer_id === userId ? buyer_last_read_at : seller_last_read_at;
  return Date.parse(last_message_at) > (readAt ? Date.parse(readAt) : -Infinity);
}

const RULES: Record<ChatFilter, (conversation: ConversationListRow, userId: string) => boolean> = {
  all: () => true,
  action: ({ listing_handoffs }, userId) =>
    listing_handoffs.some(
      ({ status, buyer_id, seller_id }) =>
        (status === 'arranging' && seller_id === userId) ||
        (status === 'awaiting_buyer' && buyer_id === userId),
    ),
  buying: ({ buyer_id }, userId) => buyer_id === userId,
  selling: ({ seller_id }, userId) => seller_id === userId,
  unread: isUnreadFor,
};

function mentions(conversation: ConversationListRow, userId: string, words: string) {
  const { display_name, username } = otherParty(conversation, userId);
  return [display_name, username, conversation.listings?.title].some((text) =>
    text?.toLowerCase().includes(words),
  );
}

type Narrowing = { userId: string; filter: ChatFilter; query: string };

export function filterConversations(
  conversations: ConversationListRow[] | undefined,
  { userId, filter, query }: Narrowing,
) {
  const words = query.trim().toLowerCase();
  return (conversations ?? []).filter(
    (each) => (!words || mentions(each, userId, words)) && RULES[filter](each, userId),
  );
}
