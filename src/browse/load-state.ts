import { onlineManager } from '@tanstack/react-query';

type Load = { data?: unknown; isError: boolean; isPaused: boolean };

/** A first load that waits for the network is told as a failure; it goes on by itself later. */
export const hasLoadFailed = ({ data, isError, isPaused }: Load) =>
  isError || (isPaused && data === undefined);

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
