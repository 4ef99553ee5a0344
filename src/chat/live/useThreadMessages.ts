import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { forgetOlderMessages, useMessages } from '@/data/conversations/messages';

import { dropDraft, useDrafts, withDrafts } from '../sending/drafts';
import { useArrivals, withArrivals } from './arrivals';

/** All that a thread shows, the newest first: the history, what has arrived since, and drafts. */
export function useThreadMessages(conversationId: string) {
  const cache = useQueryClient();
  const { data, hasNextPage, isFetching, isError, fetchNextPage } = useMessages(conversationId);
  const arrivals = useArrivals(conversationId);
  const drafts = useDrafts(conversationId);

  const pages = data?.pages;
  const stored = withArrivals(pages?.flat() ?? [], arrivals);
  const messages = withDrafts(stored, drafts, !hasNextPage);

  // The feed or a read may tell of a message before its own answer does, or in its place.
  useEffect(() => {
    for (const draft of drafts) {
      if (stored.some(({ id }) => id === draft.storedId)) dropDraft(cache, draft);
    }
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
