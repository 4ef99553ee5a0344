import { skipToken, useQuery, type QueryClient } from '@tanstack/react-query';

import { bringChatToTop } from '@/data/conversations/conversations';
import type { MessagePages } from '@/data/conversations/messages';
import type { Message } from '@/data/conversations/records';
import { chatKeys } from '@/data/query-keys';

const NO_MESSAGES: Message[] = [];

// Apart from the history, which a read replaces whole and which must have no gaps.
const arrivalsKey = (conversationId: string) => ['message-arrivals', conversationId];

/** Notes a message that the feed or a send's answer has brought, once. */
export function appendMessage(cache: QueryClient, message: Message) {
  cache.setQueryData<Message[]>(arrivalsKey(message.conversation_id), (known = []) =>
    known.some(({ id }) => id === message.id) ? undefined : [message, ...known],
  );
  bringChatToTop(cache, message);
}

export function useArrivals(conversationId: string) {
  const { data } = useQuery<Message[]>({
    queryKey: arrivalsKey(conversationId),
    queryFn: skipToken,
    structuralSharing: false,
  });
  return data ?? NO_MESSAGES;
}

const newestFirst = (a: Message, b: Message) =>
  Date.parse(b.created_at) - Date.parse(a.created_at) || (a.id < b.id ? 1 : -1);

/** The stored messages in the backend's order, the newest first: the history and what came after it. */
export function withArrivals(history: Message[], arrivals: Message[]) {
  const [newest] = history;
  const later = arrivals.filter(
    (message) => !newest || (message.id !== newest.id && newestFirst(message, newest) < 0),
  );
  return [...later.sort(newestFirst), ...history];
}

/** What a thread holds of the stored messages at this moment. */
export function readStored(cache: QueryClient, conversationId: string) {
  const history = cache.getQueryData<MessagePages>(chatKeys.messages(conversationId));
  const arrivals = cache.getQueryData<Message[]>(arrivalsKey(conversationId));
  return withArrivals(history?.pages.flat() ?? [], arrivals ?? []);
}

export const readNewestStored = (cache: QueryClient, conversationId: string) =>
  readStored(cache, conversationId)[0];
