import type { InfiniteData, Query, QueryClient, QueryKey, QueryState } from '@tanstack/react-query';

import type { ListingCardRow } from './listing';

export type ListingPages = ListingCardRow[][];

type FeedQuery = { state: Pick<QueryState, 'data' | 'status' | 'fetchMeta'> };

/** A further page that failed is no reason to read those before it again. */
const lacksFirstPage = ({ state }: FeedQuery) =>
  state.data === undefined || (state.status === 'error' && !state.fetchMeta?.fetchMore);

/** Read again, a longer one takes a request for each page and moves the cards that were scrolled to. */
export function isShortFeed({ state }: Pick<Query, 'state'>) {
  const { pages = [] } = (state.data ?? {}) as Partial<InfiniteData<unknown>>;
  return pages.length <= 1;
}

/** A first page from the store has no parameter, and is read again whatever was added to it. */
const isStoredFeed = ({ state }: Pick<Query, 'state'>) =>
  (state.data as InfiniteData<unknown>).pageParams[0] === undefined;

export const FEED_STALE_MS = 30_000;

/**
 * Cards that somebody is looking at don't rearrange themselves because a window came to the front or
 * because they were covered for a while.
 */
export const CALM_FEED = {
  refetchOnWindowFocus: lacksFirstPage,
  refetchOnReconnect: lacksFirstPage,
  staleTime(query: Pick<Query, 'state'>) {
    if (isShortFeed(query) || isStoredFeed(query)) return FEED_STALE_MS;
    // A failure would count as a change, and have a long one read again whole.
    return query.state.status === 'error' ? 'static' : Infinity;
  },
} as const;

/** Long feeds that a write has changed since their first page was asked for; further pages leave them so. */
export const outdatedFeeds = new WeakSet<Query>();

/** Goes with a fetch of the first page alone. */
const FIRST_PAGE_ALONE: QueryState['fetchMeta'] = {};

/** Begins a fetch, or begins one again that had to stop, as what its `meta` says that it was. */
export async function fetchAs(query: Query, meta: QueryState['fetchMeta']) {
  const { options } = query;
  // A long feed doesn't wait for the network: by then, somebody may be far down in it.
  const networkMode = isShortFeed(query) ? options.networkMode : 'always';
  const firstPageAlone = meta === FIRST_PAGE_ALONE && { ...options, networkMode, pages: 1 };
  const wasOutdated = outdatedFeeds.delete(query);
  await query.fetch(firstPageAlone || undefined, { meta: meta ?? undefined }).catch(() => {});
  if (wasOutdated && !isShortFeed(query)) outdatedFeeds.add(query);
}

const cards = new Set<() => void>();

/** For what cards say as of their feed's last beginning: changed by the clock, it would move others. */
export function onFeedBegun(ask: () => void) {
  cards.add(ask);
  return () => void cards.delete(ask);
}

const tellCards = () => cards.forEach((ask) => ask());

async function refetchFromStart(cache: QueryClient, queryKey: QueryKey) {
  const query = cache.getQueryCache().find({ queryKey });
  if (!query) return;
  await query.cancel({ revert: true });
  await fetchAs(query, FIRST_PAGE_ALONE);
  tellCards();
}

/** A phone never finds itself at quite the same point: a kilometre more or less is the same place. */
const roughly = (_name: string, value: unknown) =>
  typeof value === 'number' ? Math.round(value * 100) / 100 : value;

export const readingAnew = <Row, PageParam>(
  cache: QueryClient,
  queryKey: QueryKey,
  fetchPage: (pageParam: PageParam) => Promise<Row[]>,
  firstParam: PageParam,
) => ({
  /** Changes whenever something else is asked for, or from another place. */
  requestKey: JSON.stringify(queryKey, roughly),
  /**
   * Reads a feed anew from its start; its further pages come back as they are scrolled to. The feed's
   * own state tells of a failure.
   */
  refetch: () => refetchFromStart(cache, queryKey),
  /**
   * The same unasked, for an outdated feed or one of this age: the first page is read aside, and takes
   * the feed's place only if nothing has happened to that meanwhile and `isWelcome` still holds.
   */
  async renew(minAgeMs: number, isWelcome: () => boolean) {
    // Not as last drawn: a tab that a phone has frozen doesn't know what was read since.
    const query = cache.getQueryCache().find({ queryKey });
    if (!query?.state.data || query.state.fetchStatus !== 'idle') return;
    const before = query.state;
    if (!outdatedFeeds.has(query) && Date.now() - before.dataUpdatedAt <= minAgeMs) return;
    const page = await cache.fetchQuery({
      // After a change this asks anew, in place of waiting for an answer from before it.
      queryKey: ['first-page', ...queryKey, before.dataUpdateCount],
      queryFn: () => fetchPage(firstParam),
      gcTime: 0,
    });
    if (cache.getQueryState(queryKey) !== before || !isWelcome()) return;
    const feed: InfiniteData<Row[], PageParam> = { pages: [page], pageParams: [firstParam] };
    cache.setQueryData(queryKey, feed);
    outdatedFeeds.delete(query);
    tellCards();
  },
});

/**
 * What a feed shows: every listing once, without the hidden ones. Those stay in their page, so that a
 * page still tells how many the backend served.
 */
export function shownListings<Row extends ListingCardRow, PageParam>(
  feed: InfiniteData<Row[], PageParam>,
): InfiniteData<Row[], PageParam> {
  const seen = new Set<string>();
  const pages = feed.pages.map((page) => {
    const shown = page.filter((row) => {
      const isShown = !row.is_hidden && !seen.has(row.id);
      seen.add(row.id);
      return isShown;
    });
    return shown.length === page.length ? page : shown;
  });
  return pages.every((page, index) => page === feed.pages[index]) ? feed : { ...feed, pages };
}

/** Where the next page starts in a list read by offset: the backend leaves out what was hidden. */
export const nextFeedOffset = (pages: ListingPages) =>
  pages.reduce((count, page) => count + page.filter((row) => !row.is_hidden).length, 0);

const MAX_EXCLUSIONS = 200;

/** What the next page of recommendations leaves out: the ids held already, the newest pages first. */
export const excludeCursor = (pages: { id: string }[][]) =>
  [...pages]
    .reverse()
    .flat()
    .slice(0, MAX_EXCLUSIONS)
    .map(({ id }) => id);
