import { useEffect, useEffectEvent, type RefObject } from 'react';

import type { ListingCardRow } from '@/data/listings/listing';
import { useWhenBackOnline } from '@/data/useWhenBackOnline';

import { useIsFeedBeingWritten } from '../feed-writes';
import type { MasonryHandle } from './masonry-props';

/** More is asked for while fewer than this many visible heights remain below. */
const HEIGHTS_AHEAD = 4;

/** What a grid reads of a feed: the result of an infinite query over pages of listings. */
export type ListingFeed = {
  data?: { pages: ListingCardRow[][] };
  /** Not while its screen or tab is out of view. */
  isEnabled: boolean;
  isLoading: boolean;
  isError: boolean;
  isFetching: boolean;
  /** Waits for the network. */
  isPaused: boolean;
  isPlaceholderData: boolean;
  hasNextPage: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  fetchNextPage: (options?: { cancelRefetch?: boolean }) => Promise<unknown>;
  refetch: () => Promise<unknown>;
  requestKey?: string;
  renew?: (minAgeMs: number, isWelcome: () => boolean) => Promise<void>;
};

export type GridList = RefObject<MasonryHandle | null>;

/**
 * Asks for the next page well before the end comes into view. A page that failed is left to the person
 * or the network's return; one that had to wait for a refresh or a write is asked for afterwards.
 */
export function useEndlessFeed(feed: ListingFeed, list: GridList, heightsAhead = HEIGHTS_AHEAD) {
  const { data, hasNextPage, isFetching, isPaused, isPlaceholderData, isFetchNextPageError } = feed;
  const isBeingWritten = useIsFeedBeingWritten();
  const isBusy = isFetching || isPaused || isPlaceholderData || isBeingWritten;
  const canLoad = hasNextPage && !isBusy && !isFetchNextPageError;

  function loadMore() {
    // Signals between two drawings share the fetch that the first one began.
    if (canLoad) void feed.fetchNextPage({ cancelRefetch: false });
  }

  function loadMoreNearEnd() {
    if (canLoad && list.current && list.current.heightsBelow() < heightsAhead) loadMore();
  }

  useWhenBackOnline(isFetchNextPageError, () => void feed.fetchNextPage({ cancelRefetch: false }));

  const look = useEffectEvent(loadMoreNearEnd);
  useEffect(() => {
    // The list measures new rows before the next frame.
    const frame = requestAnimationFrame(() => look());
    return () => cancelAnimationFrame(frame);
  }, [canLoad, data]);

  return { loadMore, loadMoreNearEnd };
}
