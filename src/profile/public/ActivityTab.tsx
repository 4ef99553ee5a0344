import type { ReactElement } from 'react';
import { FlatList, View, type ScrollViewProps } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import { Button } from '@/ui/controls/Button';
import { useBottomSafeInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import type { ListStart } from '@/ui/list-start';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import { usePublicProfileActivity } from './activity';
import { ActivityItem } from './ActivityItem';

const ActivitySeparator = () => <View style={{ height: Space.sm }} />;

type ActivityTabProps = {
  profileId: string;
  header: ReactElement;
  start: ListStart;
  onScroll: ScrollViewProps['onScroll'];
};

export function ActivityTab({ profileId, header, start, onScroll }: ActivityTabProps) {
  const { translate } = useTranslate();
  const bottomInset = useBottomSafeInset();
  const activity = usePublicProfileActivity(profileId);
  const hasFailed = hasLoadFailed(activity);
  const events = hasFailed ? [] : (activity.data ?? []);

  return (
    <FlatList
      data={events}
      keyExtractor={(event) => event.event_key}
      renderItem={({ item, index }) => (
        <ActivityItem event={item} isLast={index === events.length - 1} />
      )}
      ItemSeparatorComponent={ActivitySeparator}
      onScroll={onScroll}
      scrollEventThrottle={16}
      contentOffset={start.contentOffset}
      contentContainerStyle={[
        Layout.contentBand,
        { flexGrow: 1, minHeight: start.minHeight, paddingBottom: Space.xxl + bottomInset },
      ]}
      ListHeaderComponent={header}
      ListHeaderComponentStyle={{ paddingBottom: Space.lg }}
      ListEmptyComponent={
        hasFailed ? (
          <LoadErrorState retrying={activity.isFetching} onRetry={() => void activity.refetch()} />
        ) : activity.data ? (
          <EmptyState icon="pulse-outline" title={translate('profile.activity.empty')} />
        ) : (
          <SkeletonRows count={2} style={{ paddingHorizontal: Space.lg, gap: Space.sm }}>
            <Skeleton width="100%" height={112} />
          </SkeletonRows>
        )
      }
      ListFooterComponent={
        activity.hasNextPage && !hasFailed ? (
          <Button
            title={translate('profile.activity.loadMore')}
            variant="secondary"
            loading={activity.isFetchingNextPage || activity.isPaused}
            onPress={() => void activity.fetchNextPage()}
            style={{ alignSelf: 'center', marginTop: Space.lg }}
          />
        ) : null
      }
    />
  );
}
