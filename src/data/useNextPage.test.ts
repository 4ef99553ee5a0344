import { QueryClient, useInfiniteQuery } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';

import { useNextPage } from './useNextPage';

test('a page that a refresh has displaced is asked for again, and no further one', async () => {
  const cache = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const asked: number[] = [];
  function readPage({ pageParam }: { pageParam: number }) {
    const isDisplaced = pageParam === 1 && !asked.includes(1);
    asked.push(pageParam);
    return new Promise<number>((resolve) => isDisplaced || setTimeout(() => resolve(pageParam), 5));
  }
  const { result } = renderHook(() => {
    const list = useInfiniteQuery(
      {
        queryKey: ['rows'],
        queryFn: readPage,
        initialPageParam: 0,
        getNextPageParam: (page) => page + 1,
      },
      cache,
    );
    return {
      pages: list.data?.pages,
      isFetching: list.isFetching,
      onEndReached: useNextPage(list, list.data?.pages.length),
    };
  });
  await waitFor(() => expect(result.current.pages).toEqual([0]));

  act(() => result.current.onEndReached());
  await waitFor(() => expect(result.current.isFetching).toBe(true));
  act(() => void cache.invalidateQueries());
  await waitFor(() => expect(result.current.pages).toEqual([0, 1]));
  expect(asked).toEqual([0, 1, 0, 1]);
});
