import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useImperativeHandle, useRef, type ReactNode, type Ref } from 'react';
import { View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import type { ListingCardRow } from '@/data/listings/listing';
import { useTabBarInset } from '@/ui/device';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { MaxContentWidth, Space } from '@/ui/tokens';

import { GRID_INSET, LIST_END_THRESHOLD, useGridLayout } from './grid-layout';
import { GridFooter } from './GridFooter';
import { Fadable, ListingGridCell, type ListingCellSettings } from './ListingGridCell';
import { useNotInterested } from '../not-interested/not-interested';
import { NotInterestedSheet } from '../not-interested/NotInterestedSheet';
import { SkeletonCells } from './SkeletonCells';
import { useCoverPrefetch } from './useCoverPrefetch';
import { useEndlessFeed, type ListingFeed } from './useEndlessFeed';
import { useScrollMemory } from './useScrollMemory';

export type ListingGridHandle = { scrollToTop: () => void };

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

type ListingGridProps = {
  ref?: Ref<ListingGridHandle>;
  queryResult: ListingFeed;
  /** Shown when the feed has nothing. */
  emptyComponent?: ReactNode;
  /** Scrolls above the cards. */
  header?: ReactNode;
  /** Without one, the grid has the whole window. */
  availableWidth?: number;
  showLocation?: boolean;
  /** What stands beside the seller's picture. */
  sellerByline?: 'name' | 'city';
  /** Distances from here on are not shown. */
  distanceBadgeCutoffM?: number;
  onRefresh?: () => Promise<unknown>;
  onScroll?: (event: ScrollEvent) => void;
  /** Follows the list. */
  scrollOffset?: SharedValue<number>;
  /** How far down the sign of a refresh appears. */
  refreshOffset?: number;
  /** Names the feed whose place in the list is remembered. */
  listKey?: string;
  contentOpacity?: SharedValue<number>;
};

const NO_ROWS: ListingCardRow[] = [];

const keyOf = ({ id }: ListingCardRow) => id;

const renderCell = ({ item, extraData }: { item: ListingCardRow; extraData?: unknown }) => (
  <ListingGridCell row={item} settings={extraData as ListingCellSettings} />
);

/** An endless feed of listings as cards in columns. */
export function ListingGrid({
  ref,
  queryResult: feed,
  emptyComponent,
  header,
  availableWidth,
  showLocation = true,
  sellerByline = 'name',
  distanceBadgeCutoffM,
  onRefresh = feed.refetch,
  onScroll,
  scrollOffset,
  refreshOffset,
  listKey = '',
  contentOpacity,
}: ListingGridProps) {
  const list = useRef<FlashListRef<ListingCardRow>>(null);
  const { columns, photoDisplayWidth, drawDistance, windowHeight } = useGridLayout(availableWidth);
  const tabBarInset = useTabBarInset();
  const { target, close, onRequestDismiss } = useNotInterested();
  const { loadMore, loadMoreNearEnd } = useEndlessFeed(feed, list);
  const memory = useScrollMemory(list, listKey);
  const refreshControl = usePullToRefreshControl({
    ...usePullToRefresh(onRefresh),
    progressViewOffset: refreshOffset,
  });
  useCoverPrefetch(feed.data?.pages, photoDisplayWidth);
  useImperativeHandle(ref, () => ({ scrollToTop: memory.scrollToTop }));

  function handleScroll(event: ScrollEvent) {
    loadMoreNearEnd();
    const offset = Math.max(0, event.nativeEvent.contentOffset.y);
    const scroller = memory.noteOffset(offset);
    if (scroller !== 'hidden') scrollOffset?.set(offset);
    if (scroller === 'person') onScroll?.(event);
  }

  const isFirstLoad = feed.isLoading || (!feed.data && feed.isPaused);
  const hasPlaceLine = showLocation && sellerByline === 'name';
  const settings: ListingCellSettings = {
    photoDisplayWidth,
    showLocation,
    sellerByline,
    distanceBadgeCutoffM,
    contentOpacity,
    onRequestDismiss,
  };

  return (
    <View style={{ flex: 1 }}>
      <FlashList
        key={columns}
        ref={list}
        masonry
        data={isFirstLoad ? NO_ROWS : (feed.data?.pages.flat() ?? NO_ROWS)}
        numColumns={columns}
        keyExtractor={keyOf}
        renderItem={renderCell}
        extraData={settings}
        drawDistance={drawDistance}
        maintainVisibleContentPosition={{ disabled: true }}
        scrollEnabled={!isFirstLoad}
        scrollEventThrottle={16}
        onScroll={handleScroll}
        onScrollBeginDrag={memory.stopRestoring}
        onEndReached={loadMore}
        onEndReachedThreshold={LIST_END_THRESHOLD}
        refreshControl={refreshControl}
        contentContainerStyle={{
          width: '100%',
          maxWidth: Math.min(availableWidth ?? MaxContentWidth, MaxContentWidth),
          alignSelf: 'center',
          paddingHorizontal: GRID_INSET,
          paddingBottom: Space.lg + tabBarInset,
        }}
        ListHeaderComponent={
          header ? <View style={{ paddingHorizontal: Space.md }}>{header}</View> : undefined
        }
        ListEmptyComponent={
          isFirstLoad ? (
            <SkeletonCells rows={3} columns={columns} showLocation={hasPlaceLine} />
          ) : (
            <Fadable
              opacity={contentOpacity}
              style={{ minHeight: Math.max(280, 0.45 * windowHeight), justifyContent: 'center' }}
            >
              {feed.isError ? (
                <LoadErrorState onRetry={() => void feed.refetch()} />
              ) : (
                emptyComponent
              )}
            </Fadable>
          )
        }
        ListFooterComponent={
          <GridFooter
            isLoading={feed.isFetchingNextPage}
            onRetry={feed.isFetchNextPageError ? () => void feed.fetchNextPage() : undefined}
            columns={columns}
            showLocation={hasPlaceLine}
          />
        }
      />
      <NotInterestedSheet target={target} onClose={close} />
    </View>
  );
}
