import { useRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { ListingCardRow } from '@/data/listings/listing';
import { listingCardProps, type ListingCardProps } from '@/listing-cards/card/listing-card';
import { ListingCard } from '@/listing-cards/card/ListingCard';
import { GRID_INSET, useGridLayout } from '@/listing-cards/grid/grid-layout';
import { GridFooter } from '@/listing-cards/grid/GridFooter';
import { Masonry } from '@/listing-cards/grid/Masonry';
import type { MasonryHandle } from '@/listing-cards/grid/masonry-props';
import { SkeletonCells } from '@/listing-cards/grid/SkeletonCells';
import { useEndlessFeed, type ListingFeed } from '@/listing-cards/grid/useEndlessFeed';
import { DeferredNotInterestedSheet } from '@/listing-cards/not-interested/DeferredNotInterestedSheet';
import { useNotInterested } from '@/listing-cards/not-interested/not-interested';
import { Loader } from '@/ui/controls/Loader';
import { SectionHeader } from '@/ui/controls/SectionHeader';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { HEADING_SIZE } from '../page-layout';

/** With the cells' own inset, the cards line up with the page's gutter. */
const LIST_INSET = Space.lg - GRID_INSET;
const ACTION_BAR_ROOM = 100;
const HEIGHTS_AHEAD = 0.5;

const renderCell = ({ item, extraData }: { item: ListingCardRow; extraData?: unknown }) => (
  <View style={{ padding: GRID_INSET }}>
    <ListingCard
      {...listingCardProps(item)}
      onRequestDismiss={extraData as ListingCardProps['onRequestDismiss']}
    />
  </View>
);

/** The page's one scrolling list: the listing is its header, and similar ones follow without end. */
export function SimilarGrid({ feed, header }: { feed: ListingFeed; header: ReactNode }) {
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const { bottom } = useSafeAreaInsets();
  const { columns } = useGridLayout();
  const list = useRef<MasonryHandle>(null);
  const { loadMoreNearEnd } = useEndlessFeed(feed, list, HEIGHTS_AHEAD);
  const { target, close, onRequestDismiss } = useNotInterested();
  const rows = feed.data?.pages.flat() ?? [];

  return (
    <View style={{ flex: 1 }}>
      <Masonry
        ref={list}
        data={rows}
        numColumns={columns}
        renderItem={renderCell}
        extraData={onRequestDismiss}
        scrollEventThrottle={16}
        onScroll={loadMoreNearEnd}
        contentContainerStyle={{
          paddingHorizontal: LIST_INSET,
          paddingBottom: isDesktop ? Space.xxxl : ACTION_BAR_ROOM + bottom,
        }}
        ListHeaderComponent={
          <>
            <View style={{ marginHorizontal: -LIST_INSET }}>{header}</View>
            {(rows.length > 0 || feed.isLoading) && (
              <View style={{ margin: GRID_INSET, marginTop: Space.xl }}>
                <SectionHeader title={translate('listing.detail.similar')} size={HEADING_SIZE} />
              </View>
            )}
            {feed.isLoading && (
              <SkeletonCells shimmer rows={3} columns={columns} showLocation={false} />
            )}
          </>
        }
        ListFooterComponent={
          feed.isFetchingNextPage ? (
            <Loader size={20} style={{ alignSelf: 'center', marginVertical: Space.lg }} />
          ) : (
            <GridFooter
              isLoading={false}
              columns={columns}
              onRetry={feed.isFetchNextPageError ? () => void feed.fetchNextPage() : undefined}
            />
          )
        }
      />
      <DeferredNotInterestedSheet target={target} onClose={close} />
    </View>
  );
}
