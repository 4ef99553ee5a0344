import type { ReactElement } from 'react';
import type { ScrollViewProps } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import type { usePublicProfileListings } from '@/data/profile-data';
import { ListingCardGrid } from '@/listing-cards/grid/ListingCardGrid';
import { useTranslate } from '@/ui/i18n';
import type { ListStart } from '@/ui/list-start';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

type Listings = ReturnType<typeof usePublicProfileListings>;

const loadedListings = ({ data }: Listings) => data?.pages.flatMap((page) => page.items) ?? [];

/** How many listings the person has; nothing while that isn't known. */
export const listingCount = (listings: Listings) =>
  listings.data && (listings.data.pages[0]?.totalCount ?? loadedListings(listings).length);

type ListingsTabProps = {
  listings: Listings;
  header: ReactElement;
  start: ListStart;
  onScroll: ScrollViewProps['onScroll'];
};

export function ListingsTab({ listings, ...list }: ListingsTabProps) {
  const { translate } = useTranslate();
  const hasFailed = hasLoadFailed(listings);

  return (
    <ListingCardGrid
      {...list}
      items={loadedListings(listings)}
      loading={!listings.data && !hasFailed}
      loadingMore={listings.isFetchingNextPage}
      loadMoreError={listings.isFetchNextPageError || (listings.isPaused && listings.hasNextPage)}
      onLoadMore={listings.hasNextPage ? () => void listings.fetchNextPage() : undefined}
      emptyComponent={
        hasFailed ? (
          <LoadErrorState retrying={listings.isFetching} onRetry={() => void listings.refetch()} />
        ) : (
          <EmptyState icon="pricetags-outline" title={translate('profile.emptyListings')} />
        )
      }
    />
  );
}
