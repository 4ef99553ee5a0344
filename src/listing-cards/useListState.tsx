import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactElement } from 'react';

import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh } from '@/ui/states/pull-to-refresh';

/** Loading, failed, empty and refreshing, as the lists of rows and of cards take them. */
export function useListState(query: UseQueryResult, empty: ReactElement) {
  const hasFailed = hasLoadFailed(query);
  return {
    ...usePullToRefresh(() => whileOnline(query.refetch())),
    loading: query.isPending && !hasFailed,
    emptyComponent: hasFailed ? (
      <LoadErrorState onRetry={() => void query.refetch()} retrying={query.isFetching} />
    ) : (
      empty
    ),
  };
}
