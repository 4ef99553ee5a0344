import { QueryClient } from '@tanstack/react-query';

export const queryClient = new QueryClient({
  defaultOptions: { queries: { staleTime: 30_000, retry: 1 } },
});

/** Forgets everything that was read for the person before, also what screens are showing now. */
export function clearQueryCache() {
  const shown = queryClient
    .getQueryCache()
    .getAll()
    .filter((query) => query.getObserversCount() > 0);
  queryClient.clear();
  // A mounted screen holds on to its removed entry; emptied, it draws again and reads anew.
  shown.forEach((query) => query.reset());
}
