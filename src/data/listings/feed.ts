import type { InfiniteData } from '@tanstack/react-query';

import type { ListingCardRow } from './listing';

export type ListingPages = ListingCardRow[][];

/**
 * What a feed shows: every listing once, without those that the person hid. A hidden listing stays in
 * its page, so that a page still tells how many the backend served.
 */
export function shownListings<PageParam>(
  feed: InfiniteData<ListingCardRow[], PageParam>,
): InfiniteData<ListingCardRow[], PageParam> {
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
