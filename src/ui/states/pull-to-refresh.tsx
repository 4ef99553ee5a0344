import { useEffect, useRef, useState } from 'react';

import { RefreshControl, type RefreshControlProps } from './RefreshControl';

/** Waits for a refetch whether it succeeds or not: a failed query tells the person itself. */
async function settled(refetch: () => Promise<unknown>) {
  try {
    await refetch();
  } catch {}
}

const listeners = new Set<() => void>();

/** For what a screen shows without reading it itself. */
export function onRefreshed(hear: () => void) {
  listeners.add(hear);
  return () => void listeners.delete(hear);
}

/** One refresh at a time around a screen's refetch. */
export function usePullToRefresh(refetch: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const isRunning = useRef(false);
  const latestRefetch = useRef(refetch);

  useEffect(() => {
    latestRefetch.current = refetch;
  });

  const [onRefresh] = useState(() => async () => {
    if (isRunning.current) return;
    isRunning.current = true;
    setRefreshing(true);
    await settled(latestRefetch.current);
    isRunning.current = false;
    setRefreshing(false);
    listeners.forEach((hear) => hear());
  });

  return { refreshing, onRefresh };
}

/** The pull-to-refresh control of a scroll view or list, or nothing when there is nothing to refresh. */
export function usePullToRefreshControl(props: RefreshControlProps) {
  return props.onRefresh ? <RefreshControl {...props} /> : undefined;
}
