import type { ReactElement, ReactNode } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';

import { firstBySortOrder, profileName } from '@/data/format';
import { shortCityName } from '@/data/location/cities';
import { AT_TOP, type ListStart } from '@/ui/list-start';
import { FadeOverSkeleton } from '@/ui/states/FadeOverSkeleton';
import { usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { Layout, Space } from '@/ui/tokens';

import type { ListingCardProps } from '../card/listing-card';
import { ListingCard } from '../card/ListingCard';
import type { ListingListRow } from '../listing-list-row';
import { GRID_INSET, useGridLayout } from './grid-layout';
import { GridFooter } from './GridFooter';
import { Masonry } from './Masonry';
import { SkeletonCells } from './SkeletonCells';

function listRowCardProps(row: ListingListRow): ListingCardProps {
  const cover = firstBySortOrder(row.listing_photos);
  return {
    id: row.id,
    title: row.title ?? '',
    priceMxn: row.price_mxn ?? 0,
    originalPriceMxn: row.original_price_mxn,
    photoPath: cover?.storage_path,
    photoWidth: cover?.width,
    photoHeight: cover?.height,
    cityName: row.meetup_place_name ?? shortCityName(row.cities?.name ?? ''),
    status: row.status,
    wantCount: row.want_count,
    sellerId: row.seller_id,
    sellerName: profileName(row.profiles),
    sellerAvatarUrl: row.profiles?.avatar_url,
    favoriteCount: row.favorite_count,
    isFavorited: Boolean(row.listing_favorites?.length),
  };
}

const FILL = { flex: 1 };

const renderCell = ({ item }: { item: ListingListRow }) => (
  <View style={{ padding: GRID_INSET }}>
    <ListingCard {...listRowCardProps(item)} />
  </View>
);

type ListingCardGridProps = {
  items: ListingListRow[];
  header?: ReactNode;
  start?: ListStart;
  onScroll?: ScrollViewProps['onScroll'];
  emptyComponent?: ReactElement;
  loading?: boolean;
  refreshing?: boolean;
  onRefresh?: () => void;
  loadingMore?: boolean;
  loadMoreError?: boolean;
  /** Only while there is more. */
  onLoadMore?: () => void;
};

/** Listings that the screen holds already, as cards in columns. */
export function ListingCardGrid({
  items,
  header,
  start = AT_TOP,
  onScroll,
  emptyComponent,
  loading = false,
  refreshing = false,
  onRefresh,
  loadingMore = false,
  loadMoreError = false,
  onLoadMore,
}: ListingCardGridProps) {
  const { columns } = useGridLayout();
  const refreshControl = usePullToRefreshControl({ refreshing, onRefresh });

  const skeleton = (
    <View style={[Layout.contentWidth, { overflow: 'hidden' }]}>
      {header && <View style={{ paddingBottom: Space.md }}>{header}</View>}
      <SkeletonCells
        rows={3}
        columns={columns}
        style={{ paddingHorizontal: GRID_INSET, paddingTop: Space.sm }}
      />
    </View>
  );
  if (loading && header) return skeleton;

  if (!loading && items.length === 0 && emptyComponent) {
    return (
      <ScrollView
        onScroll={onScroll}
        scrollEventThrottle={16}
        contentOffset={start.contentOffset}
        contentContainerStyle={[Layout.contentBand, { flexGrow: 1, minHeight: start.minHeight }]}
        refreshControl={refreshControl}
      >
        {header}
        <View style={{ flex: 1 }}>{emptyComponent}</View>
      </ScrollView>
    );
  }

  const canLoadMore = onLoadMore && !loadingMore && !loadMoreError;
  const list = !loading && (
    <Masonry
      data={items}
      numColumns={columns}
      renderItem={renderCell}
      onEndReached={canLoadMore ? onLoadMore : undefined}
      refreshControl={refreshControl}
      onScroll={onScroll}
      scrollEventThrottle={16}
      contentOffset={start.contentOffset}
      contentContainerStyle={{
        minHeight: start.minHeight,
        paddingTop: header ? 0 : Space.sm,
        paddingBottom: Space.xxl,
      }}
      ListHeaderComponent={
        header ? (
          <View style={{ marginHorizontal: -GRID_INSET, paddingBottom: Space.md + Space.sm }}>
            {header}
          </View>
        ) : undefined
      }
      ListFooterComponent={
        <GridFooter
          isLoading={loadingMore}
          onRetry={loadMoreError ? onLoadMore : undefined}
          columns={columns}
        />
      }
    />
  );

  // A header was there before the cards: it neither fades in again nor moves.
  if (header) return <View style={FILL}>{list}</View>;
  return (
    <FadeOverSkeleton skeleton={skeleton} style={FILL} contentStyle={FILL}>
      {list}
    </FadeOverSkeleton>
  );
}
