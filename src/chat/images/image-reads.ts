import { queryOptions, useQueries, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { IMAGE_MESSAGE_SELECT, type Message } from '@/data/conversations/records';
import { UNTIL_READ } from '@/data/load-state';

import { signChatImagePath } from './sign-paths';

const FRESH_MS = 600_000;
const KEPT_MS = 1_800_000;
const ROWS_PER_READ = 500;

export type ImageUrls = Record<string, string | undefined>;

export type ImageMessage = Pick<
  Message,
  'id' | 'image_storage_path' | 'image_width' | 'image_height' | 'created_at'
>;

const chatImageUrlKey = (conversationId: string, path: string) => [
  'chat-image-url',
  conversationId,
  path,
];

const urlQuery = (conversationId: string, path: string) =>
  queryOptions({
    ...UNTIL_READ,
    queryKey: chatImageUrlKey(conversationId, path),
    queryFn: () => signChatImagePath(conversationId, path),
    staleTime: FRESH_MS,
    gcTime: KEPT_MS,
  });

/** The signed addresses of these stored photos, as far as they are known. */
export function useChatImageUrls(conversationId: string, paths: string[]) {
  const cache = useQueryClient();
  const distinct = [...new Set(paths)];
  const data: ImageUrls = useQueries({
    queries: distinct.map((path) => urlQuery(conversationId, path)),
    combine: (results) =>
      Object.fromEntries(
        results.flatMap(({ data: url }, at) => (url ? [[distinct[at], url]] : [])),
      ),
  });

  const refresh = (path: string) =>
    cache.fetchQuery({ ...urlQuery(conversationId, path), staleTime: 0 }).catch(() => null);

  return { data, refresh };
}

async function fetchImageMessages(conversationId: string) {
  const rows: ImageMessage[] = [];
  for (;;) {
    const { data, error } = await supabase
      .from('messages')
      .select(IMAGE_MESSAGE_SELECT)
      .eq('conversation_id', conversationId)
      .eq('kind', 'image')
      .not('image_storage_path', 'is', null)
      .order('created_at')
      .order('id')
      .range(rows.length, rows.length + ROWS_PER_READ - 1);
    if (error) throw error;
    rows.push(...data);
    if (data.length < ROWS_PER_READ) return rows;
  }
}

/** Every photo of a conversation, the oldest first. */
export const useConversationImages = (conversationId: string, enabled: boolean) =>
  useQuery({
    queryKey: ['conversation-images', conversationId],
    queryFn: () => fetchImageMessages(conversationId),
    enabled,
  });
