import { useEffect, useImperativeHandle, useRef, type ReactNode, type Ref } from 'react';
import {
  useWindowDimensions,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import type { ListingCardRow } from '@/data/listings/listing';
import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useTabBarInset } from '@/ui/device';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { Space } from '@/ui/tokens';
import { useScrollMemory } from '@/ui/useScrollMemory';

import { DeferredNotInterestedSheet } from '../not-interested/DeferredNotInterestedSheet';
import { useNotInterested } from '../not-interested/not-interested';
import { useGridLayout } from './grid-layout';
import { GridFooter } from './GridFooter';
import { Fadable, ListingGridCell, type ListingCellSettings } from './ListingGridCell';
import { Masonry } from './Masonry';
import type { MasonryHandle } from './masonry-props';
import { SkeletonCells } from './SkeletonCells';
import { useCoverPrefetch } from './useCoverPrefetch';
import { useEndlessFeed, type ListingFeed } from './useEndlessFeed';
import { useFreshTop } from './useFreshTop';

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
  /** Tells the feeds apart that take turns in one grid: each has its own place. */
  listKey?: string;
  contentOpacity?: SharedValue<number>;
};

const NO_ROWS: ListingCardRow[] = [];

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
  onRefresh,
  onScroll,
  scrollOffset,
  refreshOffset,
  listKey = '',
  contentOpacity,
}: ListingGridProps) {
  const list = useRef<MasonryHandle>(null);
  const { width, columns, photoDisplayWidth } = useGridLayout(availableWidth);
  const { height: windowHeight } = useWindowDimensions();
  const tabBarInset = useTabBarInset();
  const { target, close, onRequestDismiss } = useNotInterested();
  const { loadMore, loadMoreNearEnd } = useEndlessFeed(feed, list);
  const memory = useScrollMemory(list, feed.requestKey, listKey);
  const renewAtTop = useFreshTop(feed, listKey, memory.isAtTop);
  const refreshControl = usePullToRefreshControl({
    ...usePullToRefresh(() => whileOnline((onRefresh ?? feed.refetch)())),
    progressViewOffset: refreshOffset,
    onReturn: renewAtTop,
  });
  useCoverPrefetch(feed.data?.pages, photoDisplayWidth);
  useImperativeHandle(ref, () => ({ scrollToTop: memory.scrollToTop }));

  // Other columns make a new list, which begins at its top without a word.
  useEffect(() => {
    scrollOffset?.set(0);
  }, [columns, scrollOffset]);

  function handleScroll(event: ScrollEvent) {
    loadMoreNearEnd();
    const offset = Math.max(0, event.nativeEvent.contentOffset.y);
    const scroller = memory.noteOffset(offset);
    if (scroller !== 'hidden') scrollOffset?.set(offset);
    if (scroller === 'person') onScroll?.(event);
  }

  const { data } = feed;
  // The empty answer to another question says nothing about this one.
  const hasNoStandIn = feed.isPlaceholderData && !feed.isPaused && !data?.pages[0]?.length;
  const isFirstLoad = feed.isLoading || hasNoStandIn;
  // Without a network the rows of former filters would stand in for ever.
  const isStuck = feed.isPlaceholderData && hasLoadFailed(feed);
  const rows = isFirstLoad || isStuck || !data ? NO_ROWS : data.pages.flat();
  const hasPageFailed =
    feed.isFetchNextPageError || (feed.isPaused && feed.hasNextPage && !isStuck);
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
      <Masonry
        ref={list}
        data={rows}
        numColumns={columns}
        renderItem={renderCell}
        extraData={settings}
        scrollEnabled={!isFirstLoad}
        scrollEventThrottle={16}
        onScroll={handleScroll}
        onScrollBeginDrag={memory.stopRestoring}
        onEndReached={loadMore}
        refreshControl={refreshControl}
        contentContainerStyle={{ maxWidth: width, paddingBottom: Space.lg + tabBarInset }}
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
              {hasLoadFailed(feed) ? (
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
            onRetry={hasPageFailed ? () => void feed.fetchNextPage() : undefined}
            columns={columns}
            showLocation={hasPlaceLine}
          />
        }
      />
      <DeferredNotInterestedSheet target={target} onClose={close} />
    </View>
  );
}
