import { onlineManager } from '@tanstack/react-query';

type Load = { data?: unknown; isError: boolean; isPaused: boolean; isPlaceholderData?: boolean };

/**
 * How every screen tells failed from loading. A first read that waits for the network has failed too,
 * also behind rows that only stand in for its own; it goes on by itself when the network is back.
 */
export const hasLoadFailed = ({ data, isError, isPaused, isPlaceholderData = false }: Load) =>
  isError || (isPaused && (data === undefined || isPlaceholderData));

const REREAD_AFTER_MS = 3000;
const REREAD_AT_LATEST_MS = 60_000;

/**
 * A query with this reads itself again as long as it fails, less and less often. It is for what has no page of
 * its own with a retry: a line that carried nothing for a while gives no sign when it does again.
 */
export const UNTIL_READ = {
  refetchInterval: ({ state }: { state: { status: string; errorUpdateCount: number } }) =>
    state.status === 'error' &&
    Math.min(REREAD_AFTER_MS * 2 ** (state.errorUpdateCount - 1), REREAD_AT_LATEST_MS),
};

/** Waits for a fetch to end, but not for the network to come back. */
export function whileOnline(fetching: Promise<unknown>) {
  return new Promise<void>((resolve) => {
    function end() {
      unsubscribe();
      resolve();
    }
    const unsubscribe = onlineManager.subscribe((isOnline) => {
      if (!isOnline) end();
    });
    fetching.then(end, end);
    if (!onlineManager.isOnline()) end();
  });
}

export const whenOnline = () =>
  new Promise<void>((resolve) => {
    if (onlineManager.isOnline()) return resolve();
    const unsubscribe = onlineManager.subscribe((isOnline) => {
      if (!isOnline) return;
      unsubscribe();
      resolve();
    });
  });
