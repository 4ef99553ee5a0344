import '@/data/testing/people';

import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { LocationProvider } from '@/data/location/active-location';
import { queryClient } from '@/data/query-client';
import { AuthProvider } from '@/data/session';
import type { ListingFeed } from '@/listing-cards/grid/useEndlessFeed';

import { HomeSnapshotProvider, useHomeSnapshot } from '../recommendations/home-snapshot';

export * from '../../../e2e/support/feed-listings';

const Started = ({ children }: { children: ReactNode }) =>
  useHomeSnapshot().isHydrated ? children : null;

const Providers = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <AuthProvider>
      <LocationProvider>
        <HomeSnapshotProvider>
          <Started>{children}</Started>
        </HomeSnapshotProvider>
      </LocationProvider>
    </AuthProvider>
  </QueryClientProvider>
);

/** Starts the app with a screen that uses this hook. */
export async function openBrowse<Result>(hook: () => Result) {
  const screen = renderHook(hook, { wrapper: Providers });
  await waitFor(() => expect(screen.result.current).toBeTruthy(), { interval: 5 });
  return screen;
}

export const rowsOf = (feed: ListingFeed) => feed.data?.pages.flat() ?? [];

export const idsOf = (feed: ListingFeed) => rowsOf(feed).map(({ id }) => id);

export const untilLoaded = (feed: () => ListingFeed) =>
  waitFor(() => expect(feed().data && !feed().isFetching).toBe(true), { interval: 5 });

/** Reads up to this many further pages. */
export async function readOn(feed: () => ListingFeed, pages = Infinity) {
  await untilLoaded(feed);
  for (let page = 0; page < pages && feed().hasNextPage; page++) {
    const count = feed().data!.pages.length;
    await act(() => feed().fetchNextPage());
    await waitFor(() => expect(feed().data!.pages).toHaveLength(count + 1), { interval: 5 });
  }
}
