import { useRef, type ReactElement } from 'react';
import { Platform, View, type FlatList } from 'react-native';
import Animated, { LinearTransition } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, Motion, Space } from '@/ui/tokens';

import type { ListingListRow } from '../listing-list-row';
import { GapCloser } from './GapCloser';
import { HorizontalProductCardSkeleton } from './HorizontalProductCard';
import { ListingRowCard } from './ListingRowCard';
import { SwipeableFavoriteRow } from './SwipeableFavoriteRow';

const IS_WEB = Platform.OS === 'web';
const FRAME = { ...Layout.contentPageGrow, gap: Space.sm } as const;
const CLOSE_GAP = LinearTransition.duration(Motion.base);

type ListingRowListProps<Row extends ListingListRow> = {
  items: Row[];
  /** Favorites are removed with a swipe; owned listings carry their owner's buttons. */
  variant: 'favorite' | 'owned';
  emptyComponent?: ReactElement;
  loading?: boolean;
  refreshing?: boolean;
  onRefresh?: () => void;
  /** The next four are for owned listings. Without this one a press opens the listing. */
  onPressItem?: (row: Row) => () => void;
  onShare?: (row: Row) => void;
  onBump?: (row: Row) => (() => void) | undefined;
  bumpPendingId?: string | null;
};

/** Listings as lines, one under the other. */
export function ListingRowList<Row extends ListingListRow>({
  items,
  variant,
  emptyComponent,
  loading = false,
  refreshing = false,
  onRefresh,
  onPressItem,
  onShare,
  onBump,
  bumpPendingId,
}: ListingRowListProps<Row>) {
  const insets = useSafeAreaInsets();
  const refreshControl = usePullToRefreshControl({ refreshing, onRefresh });
  const { closeOpenRow, ...rowNotices } = useOneOpenRow();
  const list = useRef<FlatList>(null);

  if (loading) {
    return (
      <SkeletonRows count={5} style={[FRAME, { overflow: 'hidden' }]}>
        <HorizontalProductCardSkeleton />
      </SkeletonRows>
    );
  }

  const renderRow = ({ item }: { item: Row }) =>
    variant === 'favorite' ? (
      <SwipeableFavoriteRow listing={item} {...rowNotices} />
    ) : (
      <ListingRowCard
        variant="owned"
        listing={item}
        onPress={onPressItem?.(item)}
        onShare={onShare && item.status !== 'draft' ? () => onShare(item) : undefined}
        onBump={onBump?.(item)}
        bumpPending={item.id === bumpPendingId}
      />
    );

  // Browsers have no drags of a list, only scrolls.
  const scrollNotice = IS_WEB ? 'onScroll' : 'onScrollBeginDrag';
  return (
    <GapCloser list={list} count={items.length}>
      <Animated.FlatList
        ref={list}
        itemLayoutAnimation={IS_WEB ? undefined : CLOSE_GAP}
        data={items}
        keyExtractor={({ id }) => id}
        renderItem={renderRow}
        ListEmptyComponent={<View style={{ flex: 1 }}>{emptyComponent}</View>}
        refreshControl={refreshControl}
        contentContainerStyle={[FRAME, { paddingBottom: Space.lg + insets.bottom }]}
        {...{ [scrollNotice]: closeOpenRow }}
      />
    </GapCloser>
  );
}

/** Lets one row at a time stand open. */
function useOneOpenRow() {
  const openRow = useRef<{ id: string; close: () => void }>(null);

  function closeOpenRow() {
    openRow.current?.close();
    openRow.current = null;
  }

  return {
    closeOpenRow,
    onWillOpen(id: string, close: () => void) {
      if (openRow.current?.id !== id) closeOpenRow();
      openRow.current = { id, close };
    },
    onClose(id: string, close: () => void) {
      if (openRow.current?.id === id && openRow.current.close === close) openRow.current = null;
    },
  };
}
