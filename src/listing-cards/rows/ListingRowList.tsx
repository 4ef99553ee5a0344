import { useEffect, useRef, useState, type ReactElement } from 'react';
import { Platform, View } from 'react-native';
import Animated, { LinearTransition } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, Motion, Space } from '@/ui/tokens';

import type { ListingListRow } from '../listing-list-row';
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
  const isShrinking = useIsShrinking(items.length);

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
    <Animated.FlatList
      // Phones prepare it beforehand. In a browser, rows that have it measure themselves at every update.
      itemLayoutAnimation={isShrinking || !IS_WEB ? CLOSE_GAP : undefined}
      data={items}
      keyExtractor={({ id }) => id}
      renderItem={renderRow}
      ListEmptyComponent={<View style={{ flex: 1 }}>{emptyComponent}</View>}
      refreshControl={refreshControl}
      contentContainerStyle={[FRAME, { paddingBottom: Space.lg + insets.bottom }]}
      {...{ [scrollNotice]: closeOpenRow }}
    />
  );
}

/** Whether a row has just gone and the others are closing its gap. */
function useIsShrinking(count: number) {
  const [known, setKnown] = useState({ count, isShrinking: false });
  if (known.count !== count) setKnown({ count, isShrinking: count < known.count });

  useEffect(() => {
    if (!known.isShrinking) return;
    const timer = setTimeout(() => setKnown({ ...known, isShrinking: false }), Motion.base);
    return () => clearTimeout(timer);
  }, [known]);

  return known.isShrinking;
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
