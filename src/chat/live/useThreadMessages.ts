import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { forgetOlderMessages, useMessages } from '@/data/conversations/messages';
import type { Message } from '@/data/conversations/records';

import { dropDraft, useDrafts } from '../sending/drafts';
import { useArrivals, withArrivals } from './arrivals';

/** All that a thread shows, the newest first: drafts, then what has arrived, then the history. */
export function useThreadMessages(conversationId: string) {
  const cache = useQueryClient();
  const { data, hasNextPage, isFetching, isError, fetchNextPage } = useMessages(conversationId);
  const arrivals = useArrivals(conversationId);
  const drafts = useDrafts(conversationId);

  const pages = data?.pages;
  const stored = withArrivals(pages?.flat() ?? [], arrivals);
  const storedIds = new Set(stored.map(({ id }) => id));
  const messages: Message[] = [
    ...drafts.filter((each) => !storedIds.has(each.storedId)),
    ...stored,
  ];

  // The feed or a read may tell of a message before its own answer does, or in its place.
  useEffect(() => {
    for (const draft of drafts) if (!messages.includes(draft)) dropDraft(cache, draft);
  });

  useEffect(() => () => forgetOlderMessages(cache, conversationId), [cache, conversationId]);

  // The wish for a page outlasts a read of the others, which would end that page's read or be ended by it.
  const [wantedPages, setWantedPages] = useState(0);
  const pageCount = pages?.length ?? 0;
  const isLoadingOlder = hasNextPage && pageCount < wantedPages;
  useEffect(() => {
    if (isLoadingOlder && !isFetching && !isError) void fetchNextPage({ cancelRefetch: false });
  }, [isLoadingOlder, isFetching, isError, fetchNextPage]);

  return { messages, isLoadingOlder, loadOlder: () => setWantedPages(pageCount + 1) };
}
