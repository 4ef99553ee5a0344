import AsyncStorage from '@react-native-async-storage/async-storage';
import { useQueryClient, type QueryClient } from '@tanstack/react-query';
import { createContext, use, useEffect, useEffectEvent, useState, type ReactNode } from 'react';

import { createOrder } from '@/data/in-order';
import { useActiveLocation, type ActiveLocation } from '@/data/location/active-location';
import { discoveryKeys } from '@/data/query-keys';
import { useAuth } from '@/data/session';
import type { Category } from '@/data/taxonomy';

import {
  createHomeSnapshotScope,
  HOME_SNAPSHOT_LISTING_LIMIT,
  HOME_SNAPSHOT_STORAGE_KEY,
  homeSnapshotScopeKey,
  parseHomeSnapshot,
  type FeedRow,
  type HomeSnapshot,
  type HomeSnapshotScope,
} from './stored-home-snapshot';

const HOME_CATEGORIES_QUERY_KEY = ['categories'] as const;

export const homeRecommendationsQueryKey = (
  { viewerId, placeKey }: HomeSnapshotScope,
  location: Pick<ActiveLocation, 'lat' | 'lng'> | null,
) =>
  [
    ...discoveryKeys.homeAll,
    viewerId,
    placeKey,
    location?.lat ?? null,
    location?.lng ?? null,
  ] as const;

/** The parameter of a page that came from the store; a refetch puts the feed's own in its place. */
export const STORED_PAGE = undefined;

type SavedPage = {
  savedAt: number;
  listings: FeedRow[];
  categories: Category[] | null | undefined;
};

type HomeSnapshotState = {
  isHydrated: boolean;
  scope: HomeSnapshotScope;
  saveSnapshot: (page: SavedPage) => void;
};

const HomeSnapshotContext = createContext<HomeSnapshotState>({
  isHydrated: false,
  scope: { viewerId: 'anon', placeKey: 'all' },
  saveSnapshot: () => {},
});

export const useHomeSnapshot = () => use(HomeSnapshotContext);

// Reads, writes and removals take turns, so the last save is the one that stays.
const inOrder = createOrder();

const readStored = () =>
  inOrder(() => AsyncStorage.getItem(HOME_SNAPSHOT_STORAGE_KEY)).catch(() => null);

const removeStored = () =>
  inOrder(() => AsyncStorage.removeItem(HOME_SNAPSHOT_STORAGE_KEY)).catch(() => {});

function seedCache(
  cache: QueryClient,
  { listings, categories, savedAt }: HomeSnapshot,
  feedKey: readonly unknown[],
) {
  cache.setQueryData(
    feedKey,
    { pages: [listings], pageParams: [STORED_PAGE] },
    { updatedAt: savedAt },
  );
  if (!categories || cache.getQueryData(HOME_CATEGORIES_QUERY_KEY)) return;
  // The stored rows lack the kind: their accessor shows them and reads anew.
  cache.setQueryData(HOME_CATEGORIES_QUERY_KEY, categories, { updatedAt: savedAt });
}

export function HomeSnapshotProvider({ children }: { children: ReactNode }) {
  const cache = useQueryClient();
  const { session, isLoading } = useAuth();
  const { location, isHydrated: isLocationRead } = useActiveLocation();
  const scope = createHomeSnapshotScope(session?.user.id ?? null, location);
  const scopeKey = homeSnapshotScopeKey(scope);
  const [hydratedKey, setHydratedKey] = useState<string | null>(null);
  const canRead = !isLoading && isLocationRead;
  const isHydrated = canRead && hydratedKey === scopeKey;

  const show = useEffectEvent(async (text: string | null) => {
    const snapshot = parseHomeSnapshot(text, scope);
    if (snapshot) seedCache(cache, snapshot, homeRecommendationsQueryKey(scope, location));
    else if (text !== null) await removeStored();
  });

  useEffect(() => {
    if (!canRead || isHydrated) return;
    let isCurrent = true;
    readStored()
      .then((text) => (isCurrent ? show(text) : undefined))
      .catch(() => {})
      .finally(() => {
        if (isCurrent) setHydratedKey(scopeKey);
      });
    return () => {
      isCurrent = false;
    };
  }, [canRead, isHydrated, scopeKey]);

  function saveSnapshot({ savedAt, listings, categories }: SavedPage) {
    if (!isHydrated) return;
    const snapshot = {
      version: 2,
      savedAt,
      scope,
      listings: listings.slice(0, HOME_SNAPSHOT_LISTING_LIMIT),
      categories: categories ?? null,
    };
    inOrder(() => AsyncStorage.setItem(HOME_SNAPSHOT_STORAGE_KEY, JSON.stringify(snapshot))).catch(
      () => {},
    );
  }

  return (
    <HomeSnapshotContext value={{ isHydrated, scope, saveSnapshot }}>
      {children}
    </HomeSnapshotContext>
  );
}
