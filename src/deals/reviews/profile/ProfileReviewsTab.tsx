import { useState, type ReactNode } from 'react';
import { FlatList, View, type ScrollViewProps } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import { useNextPage } from '@/data/useNextPage';
import { Loader } from '@/ui/controls/Loader';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { useTranslate } from '@/ui/i18n';
import { AT_TOP, type ListStart } from '@/ui/list-start';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, LayoutSpacing, Space } from '@/ui/tokens';

import { ReviewCard, useReviewContentWidth } from '../card/ReviewCard';
import { useProfileReviewFacets, useProfileReviews, useWrittenReviews } from '../data/lists';
import { ALL_REVIEWS } from '../filters';
import { RatingBreakdown, RatingBreakdownSkeleton } from './RatingBreakdown';
import { ReviewFilterBar } from './ReviewFilterBar';

const SIDES = ['received', 'written'] as const;
const GUTTER = { paddingHorizontal: LayoutSpacing.pageGutter };

type ProfileReviewsTabProps = {
  profileId: string;
  /** Stands first in the list, from edge to edge, and scrolls with it. */
  header?: ReactNode;
  start?: ListStart;
  onScroll?: ScrollViewProps['onScroll'];
  /** On one's own profile: offers the reviews that one wrote as well. */
  showWritten?: boolean;
};

export function ProfileReviewsTab({
  profileId,
  header,
  start = AT_TOP,
  onScroll,
  showWritten = false,
}: ProfileReviewsTabProps) {
  const { translate } = useTranslate();
  const contentWidth = useReviewContentWidth();
  const [chosenSide, setSide] = useState<(typeof SIDES)[number]>('received');
  const [selection, setSelection] = useState(ALL_REVIEWS);
  const side = showWritten ? chosenSide : 'received';
  const facets = useProfileReviewFacets(profileId);
  const received = useProfileReviews(profileId, selection);
  const written = useWrittenReviews(side === 'written');
  const list = { received, written }[side];
  const loadMore = useNextPage(list, list.data?.length);
  const summary = facets.data?.total ? facets.data : null;

  function renderEmpty() {
    if (hasLoadFailed(list)) {
      return <LoadErrorState onRetry={() => void list.refetch()} retrying={list.isFetching} />;
    }
    if (list.isPending) {
      return (
        <SkeletonRows count={2} style={[GUTTER, { gap: Space.lg }]}>
          <Skeleton height={128} />
        </SkeletonRows>
      );
    }
    return side === 'written' ? (
      <EmptyState
        icon="star-outline"
        title={translate('reviews.sides.writtenEmpty')}
        subtitle={translate('reviews.sides.writtenEmptyHint')}
      />
    ) : (
      <EmptyState
        icon="star-outline"
        title={translate(summary ? 'reviews.filters.noMatches' : 'reviews.empty')}
      />
    );
  }

  const top = (
    <View style={{ gap: Space.lg }}>
      {header}
      {showWritten && (
        <View style={GUTTER}>
          <SegmentedTabs
            segments={SIDES.map((value) => ({ value, label: translate(`reviews.sides.${value}`) }))}
            value={side}
            onChange={setSide}
          />
        </View>
      )}
      {side === 'received' && facets.isPending && !hasLoadFailed(facets) && (
        <View style={GUTTER}>
          <RatingBreakdownSkeleton />
        </View>
      )}
      {side === 'received' && summary && (
        <View style={[GUTTER, { gap: Space.lg }]}>
          <RatingBreakdown facets={summary} />
          <ReviewFilterBar facets={summary} selection={selection} onChange={setSelection} />
        </View>
      )}
    </View>
  );

  return (
    <FlatList
      data={list.data}
      keyExtractor={({ review_id }) => review_id}
      renderItem={({ item }) => (
        <View style={GUTTER}>
          <ReviewCard review={item} perspective={side} contentWidth={contentWidth} />
        </View>
      )}
      ListHeaderComponent={top}
      ListEmptyComponent={<View>{renderEmpty()}</View>}
      ListFooterComponent={
        list.isFetchingNextPage ? (
          <Loader style={{ alignSelf: 'center', marginBottom: Space.lg }} />
        ) : null
      }
      onEndReached={loadMore}
      onEndReachedThreshold={0.6}
      onScroll={onScroll}
      scrollEventThrottle={16}
      contentOffset={start.contentOffset}
      contentContainerStyle={[
        Layout.contentBand,
        { gap: Space.lg, minHeight: start.minHeight, paddingBottom: Space.xxl },
      ]}
    />
  );
}
