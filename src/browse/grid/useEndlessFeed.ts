import type { FlashListRef } from '@shopify/flash-list';
import { useEffect, useRef, useState, type RefObject } from 'react';

import type { ListingCardRow } from '@/data/listings/listing';

/** More is asked for while fewer than this many visible heights remain below. */
const HEIGHTS_AHEAD = 4;

/** What a grid reads of a feed: the result of an infinite query over pages of listings. */
export type ListingFeed = {
  data?: { pages: ListingCardRow[][] };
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
};

export type GridList = RefObject<FlashListRef<ListingCardRow> | null>;

function isNearEnd(list: FlashListRef<ListingCardRow>) {
  const { height } = list.getWindowSize();
  const contentHeight = list.getFirstItemOffset() + list.getChildContainerDimensions().height;
  const below = contentHeight - list.getAbsoluteLastScrollOffset() - height;
  return height > 0 && below < HEIGHTS_AHEAD * height;
}

/**
 * Asks for the next page well before the end comes into view. A page that failed is left to the person;
 * one that was stopped, or had to wait for a refresh, is asked for again.
 */
export function useEndlessFeed(feed: ListingFeed, list: GridList) {
  const latest = useRef(feed);
  useEffect(() => {
    latest.current = feed;
  });

  const [{ loadMore, loadMoreNearEnd }] = useState(() => {
    function loadMore() {
      const { hasNextPage, isFetching, isPlaceholderData, isFetchNextPageError, fetchNextPage } =
        latest.current;
      if (!hasNextPage || isFetching || isPlaceholderData || isFetchNextPageError) return;
      void fetchNextPage({ cancelRefetch: false });
    }
    function loadMoreNearEnd() {
      if (list.current && isNearEnd(list.current)) loadMore();
    }
    return { loadMore, loadMoreNearEnd };
  });

  const { data, isFetching } = feed;
  useEffect(() => {
    if (data && !isFetching) loadMoreNearEnd();
  }, [data, isFetching, loadMoreNearEnd]);

  return { loadMore, loadMoreNearEnd };
}
