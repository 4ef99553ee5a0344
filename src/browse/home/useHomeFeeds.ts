import { useFollowingFeed } from '@/data/follows/following-feed';
import { useSearchListings } from '@/data/listings/search';
import type { ListingFeed } from '@/listing-cards/grid/useEndlessFeed';

import { useHomeRecommendations } from '../recommendations/home-feed';

export const HOME_TABS = ['following', 'forYou', 'recent'] as const;
export type HomeTab = (typeof HOME_TABS)[number];

const hasRows = (feed: ListingFeed) => feed.data?.pages.some((page) => page.length > 0) ?? false;

/** The feed of every tab; only the displayed one is read. */
export function useHomeFeeds(displayedTab: HomeTab) {
  const personal = useHomeRecommendations({ enabled: displayedTab === 'forYou' });
  // A further try clears the error while it runs: the cards that stand in stay until it succeeds.
  const isTryingAgain = personal.isPending && personal.errorUpdateCount > 0;
  const hasPersonalFailed = (personal.isError || isTryingAgain) && !hasRows(personal);
  const recent = useSearchListings(
    { sort: 'recent' },
    { enabled: displayedTab === 'recent' || hasPersonalFailed },
  );
  const following = useFollowingFeed({ enabled: displayedTab === 'following' });

  const feeds: Record<HomeTab, ListingFeed> = {
    following,
    forYou: hasPersonalFailed ? recent : personal,
    recent,
  };
  return { feeds, personal };
}
