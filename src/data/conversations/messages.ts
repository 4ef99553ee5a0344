import { useInfiniteQuery, type InfiniteData, type QueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { MESSAGE_SELECT, type Message } from './records';

const PAGE_SIZE = 50;
const RETRY_MS = 5000;

type Cursor = { createdAt: string; id: string };

/** The history as it was read: without gaps, the newest page and message first. */
export type MessagePages = InfiniteData<Message[], Cursor | null>;

function cursorAfter(page: Message[]): Cursor | null {
  const oldest = page.at(-1);
  return oldest && page.length >= PAGE_SIZE
    ? { createdAt: oldest.created_at, id: oldest.id }
    : null;
}

type Reading = { conversationId: string; signal: AbortSignal };

async function fetchPage(
  { conversationId, signal }: Reading,
  cursor: Cursor | null,
): Promise<Message[]> {
  const newestFirst = supabase
    .from('messages')
    .select(MESSAGE_SELECT)
    .eq('conversation_id', conversationId)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(PAGE_SIZE)
    .abortSignal(signal);
  const { data, error } = await (cursor
    ? newestFirst.or(
        `created_at.lt.${cursor.createdAt},and(created_at.eq.${cursor.createdAt},id.lt.${cursor.id})`,
      )
    : newestFirst);
  if (error) throw error;
  return data;
}

/** Read again, the first page reaches as far back as before, so nobody loses what they are reading. */
async function fetchNewestPage(reading: Reading, before: Message[] = []) {
  const oldestId = before.at(-1)?.id;
  const rows: Message[] = [];
  let cursor: Cursor | null = null;
  do {
    const page = await fetchPage(reading, cursor);
    rows.push(...page);
    const reached = rows.findIndex(({ id }) => id === oldestId);
    if (reached >= 0) return rows.slice(0, Math.max(PAGE_SIZE, reached + 1));
    cursor = cursorAfter(page);
  } while (cursor && oldestId);
  return rows;
}

export function useMessages(conversationId: string | undefined) {
  const userId = useUserId();
  return useInfiniteQuery({
    queryKey: chatKeys.messages(conversationId),
    async queryFn({ pageParam, client, queryKey, signal }) {
      const reading = { conversationId: conversationId!, signal };
      if (pageParam) return fetchPage(reading, pageParam);
      const before = client.getQueryData<MessagePages>(queryKey);
      const newest = await fetchNewestPage(reading, before?.pages[0]);
      // Somebody who has scrolled far back needn't wait for all the other pages to see what is new.
      if (before && before.pages.length > 1) {
        const pages = [newest, ...before.pages.slice(1)];
        client.setQueryData<MessagePages>(queryKey, { ...before, pages });
      }
      return newest;
    },
    initialPageParam: null as Cursor | null,
    getNextPageParam: cursorAfter,
    enabled: Boolean(conversationId && userId),
    // An open thread shows no error when it fails to catch up, so nobody else would try again.
    refetchInterval: ({ state }) => (state.data && state.status === 'error' ? RETRY_MS : false),
  });
}

/** Tells what a history should hold, for far less than another read of it. */
export async function fetchNewestIds(conversationId: string) {
  const { data } = await supabase
    .from('messages')
    .select('id')
    .eq('conversation_id', conversationId)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(PAGE_SIZE);
  return data?.map(({ id }) => id);
}

/** Reads what is stored at this moment: a first read that is under way may have begun too early. */
export async function rereadMessages(cache: QueryClient, conversationId: string) {
  const messages = { queryKey: chatKeys.messages(conversationId) };
  const state = cache.getQueryState(messages.queryKey);
  if (!state?.data && state?.fetchStatus === 'fetching') {
    await cache.refetchQueries(messages, { cancelRefetch: false });
  }
  await cache.invalidateQueries(messages);
}

/** A thread that was left opens again as a short one does. */
export function forgetOlderMessages(cache: QueryClient, conversationId: string) {
  const queryKey = chatKeys.messages(conversationId);
  const newest = cache.getQueryData<MessagePages>(queryKey)?.pages[0];
  if (!newest || cache.getQueryCache().find({ queryKey })?.isActive()) return;
  void cache.cancelQueries({ queryKey });
  cache.setQueryData<MessagePages>(
    queryKey,
    { pages: [newest.slice(0, PAGE_SIZE)], pageParams: [null] },
    { updatedAt: 0 },
  );
}
