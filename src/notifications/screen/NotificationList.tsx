import { useRouter } from 'expo-router';
import { FlatList } from 'react-native';

import { isSameDay } from '@/data/format';
import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useNextPage } from '@/data/useNextPage';
import { Loader } from '@/ui/controls/Loader';
import { useBottomSafeInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';
import { EmptyState } from '@/ui/states/EmptyState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { Space } from '@/ui/tokens';

import { useUnreadNotificationCount } from '../data';
import { useNotifications } from '../list';
import { useMarkNotificationRead } from '../mark-read';
import { notificationHref } from '../presentation';
import type { NotificationRecord } from '../record';
import { COLUMN } from './column';
import { DayHeader, NotificationListSkeleton, NotificationRow } from './NotificationRow';
import { UnreadToolbar } from './UnreadToolbar';

export function NotificationList({ userId }: { userId: string }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const whileShown = useWhileShown();
  const bottomInset = useBottomSafeInset();
  const list = useNotifications();
  const unread = useUnreadNotificationCount();
  const { mutate: markRead } = useMarkNotificationRead();
  const pull = usePullToRefresh(() => whileOnline(Promise.all([list.refetch(), unread.refetch()])));
  const refreshControl = usePullToRefreshControl(pull);
  const rows = list.data?.pages.flat() ?? [];
  const loadMore = useNextPage(list, rows.length);
  const hasFailed = hasLoadFailed(list);

  function open(row: NotificationRecord) {
    whileShown(() => {
      if (!row.read_at) markRead(row.id);
      const page = notificationHref(row, userId);
      // Some news lead no further than this list.
      if (page !== '/notifications') router.push(page);
    });
  }

  if (list.isPending && !hasFailed) return <NotificationListSkeleton />;

  return (
    <>
      {rows.length > 0 && <UnreadToolbar count={unread.data ?? 0} />}
      <FlatList
        testID="notification-list"
        data={rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => {
          const newer = rows[index - 1];
          const startsDay = !newer || !isSameDay(newer.created_at, item.created_at);
          return (
            <>
              {startsDay && <DayHeader time={item.created_at} />}
              <NotificationRow item={item} onPress={open} />
            </>
          );
        }}
        initialNumToRender={14}
        onEndReached={loadMore}
        onEndReachedThreshold={0.4}
        refreshControl={refreshControl}
        contentContainerStyle={[COLUMN, { flexGrow: 1, paddingBottom: bottomInset }]}
        ListEmptyComponent={
          hasFailed ? (
            <EmptyState
              icon="alert-circle-outline"
              title={translate('notifications.loadError')}
              actionLabel={translate('common.retry')}
              onActionPress={() => void pull.onRefresh()}
            />
          ) : (
            <EmptyState
              icon="notifications-off-outline"
              title={translate('notifications.empty')}
              subtitle={translate('notifications.emptyHint')}
            />
          )
        }
        ListFooterComponent={
          list.isFetchingNextPage ? (
            <Loader size={20} style={{ alignSelf: 'center', margin: Space.lg }} />
          ) : null
        }
      />
    </>
  );
}
