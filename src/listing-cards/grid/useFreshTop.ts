import { useEffect, useEffectEvent, useRef } from 'react';

import { FEED_STALE_MS } from '@/data/listings/feed';

import type { ListingFeed } from './useEndlessFeed';

/**
 * A long feed is read again only where that moves nothing under a finger: shown again at its top, and
 * only if nobody scrolls on before the answer. Gives what is to be told of each scroll.
 */
export function useFreshTop(feed: ListingFeed, listKey: string, isAtTop: () => boolean) {
  const cancel = useRef<ListingFeed['cancelRefetch']>(undefined);

  const look = useEffectEvent(() => {
    const { data, dataUpdatedAt, isEnabled, isFetching, isPlaceholderData } = feed;
    const isLong = !isPlaceholderData && (data?.pages.length ?? 0) > 1;
    const isOld = Date.now() - dataUpdatedAt > FEED_STALE_MS;
    if (!isEnabled || !isLong || !isOld || isFetching || !isAtTop()) return;
    cancel.current = feed.cancelRefetch;
    void feed.refetch().finally(() => (cancel.current = undefined));
  });
  useEffect(() => look(), [feed.isEnabled, listKey]);

  return () => {
    if (!isAtTop()) void cancel.current?.();
  };
}
