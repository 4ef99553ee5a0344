import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { supabase } from '@/data/backend';
import { presenceKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { useIsScreenShown } from '@/ui/useIsScreenShown';

import {
  canonicalUserIds,
  chunkPresenceUserIds,
  isPresenceOnline,
  timeToNextChange,
  type PresenceRow,
} from './rules';
import { PRESENCE_SELECT } from './selects';
import { watchPresence } from './watch-presence';

export { leaveCurrentPresence } from './heartbeat';
export { isPresenceOnline } from './rules';

const POLLING_MS = { someoneOnline: 10_000, nobodyOnline: 60_000 };

type PresenceQuery = {
  userIds: readonly string[];
  queryKey: readonly unknown[];
  enabled: boolean;
  fetchRows: () => Promise<PresenceRow[]>;
  /** What to show until the first answer. */
  readKnown?: () => PresenceRow[] | undefined;
};

function usePresenceRows({
  userIds,
  queryKey,
  enabled: isWanted,
  fetchRows,
  readKnown,
}: PresenceQuery) {
  const cache = useQueryClient();
  // Pages that others cover stay mounted, and the service has a limit of channels.
  const enabled = useIsScreenShown() && isWanted;
  const { data, isError, dataUpdatedAt } = useQuery({
    queryKey,
    queryFn: fetchRows,
    placeholderData: readKnown,
    enabled,
    refetchInterval: ({ state }) =>
      state.data?.some((row) => isPresenceOnline(row))
        ? POLLING_MS.someoneOnline
        : POLLING_MS.nobodyOnline,
  });

  // As texts, so that an equal list in a new array opens no new channels.
  const idText = canonicalUserIds(userIds).join('|');
  const keyText = JSON.stringify(queryKey);
  useEffect(() => {
    if (!enabled || !idText) return;
    return watchPresence(cache, JSON.parse(keyText), chunkPresenceUserIds(idText.split('|')));
  }, [cache, enabled, idText, keyText]);

  const [clock, setClock] = useState(() => Date.now());
  // Rows from an earlier screen, or from before this one was covered, are judged as of today.
  const shown = enabled ? keyText : null;
  const [judged, setJudged] = useState(shown);
  if (shown !== judged) {
    setJudged(shown);
    setClock(() => Date.now());
  }
  const now = Math.max(clock, dataUpdatedAt);
  useEffect(() => {
    if (!enabled || !data?.length) return;
    const timer = setTimeout(() => setClock(Date.now()), timeToNextChange(data, Date.now(), now));
    return () => clearTimeout(timer);
  }, [enabled, data, now]);

  const rows = isError ? [] : (data ?? []);
  return {
    presenceByUserId: Object.fromEntries(rows.map((row) => [row.user_id, row])) as Partial<
      Record<string, PresenceRow>
    >,
    /** The instant at which everybody on the screen is judged. */
    now,
  };
}

async function fetchPresence(userIds: readonly string[]): Promise<PresenceRow[]> {
  const answers = await Promise.all(
    chunkPresenceUserIds(userIds).map((chunk) =>
      supabase.from('user_presence').select(PRESENCE_SELECT).in('user_id', chunk),
    ),
  );
  return answers.flatMap(({ data, error }) => {
    if (error) throw error;
    return data;
  });
}

/** What was read about these people for other screens, the latest last. */
const readKnownPresence = (cache: QueryClient, viewerId: string | null, ids: readonly string[]) =>
  cache
    .getQueryCache()
    .findAll({ queryKey: presenceKeys.ofViewer(viewerId) })
    .sort((a, b) => a.state.dataUpdatedAt - b.state.dataUpdatedAt)
    .flatMap(({ state }) => (state.data as PresenceRow[] | undefined) ?? [])
    .filter(({ user_id }) => ids.includes(user_id));

/** Who of these people is online, kept up to date while the screen shows them. */
export function useUserPresence(userIds: readonly string[], { enabled = true } = {}) {
  const cache = useQueryClient();
  const viewerId = useUserId();
  const ids = canonicalUserIds(userIds);
  return usePresenceRows({
    userIds: ids,
    queryKey: presenceKeys.forViewer(viewerId, ids.join('|')),
    enabled: enabled && Boolean(viewerId) && ids.length > 0,
    fetchRows: () => fetchPresence(ids),
    readKnown: () => readKnownPresence(cache, viewerId, ids),
  });
}

async function fetchSellerPresence(listingId: string): Promise<PresenceRow[]> {
  const { data, error } = await supabase.rpc('get_listing_seller_presence', {
    p_listing_id: listingId,
  });
  if (error) throw error;
  return data;
}

export function useListingSellerPresence(listingId?: string | null, sellerId?: string | null) {
  const viewerId = useUserId();
  return usePresenceRows({
    userIds: sellerId ? [sellerId] : [],
    queryKey: ['listing-seller-presence', viewerId, listingId],
    enabled: Boolean(viewerId && listingId),
    fetchRows: () => fetchSellerPresence(listingId!),
  });
}
