import type { UseInfiniteQueryResult } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

/**
 * The `onEndReached` of a paged list. A list tells of its end only once, so the wish lasts until the
 * page is there: a refresh may come before it, or take its place.
 */
export function useNextPage(list: UseInfiniteQueryResult, rowCount = 0) {
  const { hasNextPage, isError, fetchNextPage } = list;
  const [wantedAfter, setWantedAfter] = useState<number>();
  const canLoad = hasNextPage && list.fetchStatus === 'idle';
  const isDue = canLoad && !isError && wantedAfter === rowCount;

  useEffect(() => {
    if (isDue) void fetchNextPage({ cancelRefetch: false });
  }, [isDue, fetchNextPage]);

  return () => {
    setWantedAfter(rowCount);
    // After a failure only coming to the end again is a further try.
    if (canLoad && isError) void fetchNextPage({ cancelRefetch: false });
  };
}
