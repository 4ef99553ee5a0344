import { useEffect, useRef, useState } from 'react';
import { RefreshControl } from 'react-native';

import { useTheme } from '../theme';

/** Waits for a refetch whether it succeeds or not: a failed query tells the person itself. */
async function settled(refetch: () => Promise<unknown>) {
  try {
    await refetch();
  } catch {}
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
  });

  return { refreshing, onRefresh };
}

type PullToRefresh = {
  refreshing: boolean;
  onRefresh?: () => void;
  progressViewOffset?: number;
};

/** The pull-to-refresh control of a scroll view or list, or nothing when there is nothing to refresh. */
export function usePullToRefreshControl({
  refreshing,
  onRefresh,
  progressViewOffset,
}: PullToRefresh) {
  const theme = useTheme();
  if (!onRefresh) return undefined;
  return (
    <RefreshControl
      refreshing={refreshing}
      onRefresh={onRefresh}
      progressViewOffset={progressViewOffset}
      tintColor={theme.tint}
      colors={[theme.tint]}
      progressBackgroundColor={theme.surface}
    />
  );
}
