import { useEffect, useEffectEvent } from 'react';

import { FEED_STALE_MS } from '@/data/listings/feed';

import type { ListingFeed } from './useEndlessFeed';

/** A long feed is read again only where that moves nothing under a finger: shown again at its top. */
export function useFreshTop(feed: ListingFeed, listKey: string, isAtTop: () => boolean) {
  const look = useEffectEvent(() => {
    const { data, dataUpdatedAt, isEnabled, isFetching, isPlaceholderData } = feed;
    const isLong = !isPlaceholderData && (data?.pages.length ?? 0) > 1;
    const isOld = Date.now() - dataUpdatedAt > FEED_STALE_MS;
    if (isEnabled && isLong && isOld && !isFetching && isAtTop()) void feed.refetch();
  });
  useEffect(() => look(), [feed.isEnabled, listKey]);
}
