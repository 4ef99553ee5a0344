import { FlatList } from 'react-native';

import {
  isFollowListsPrivate,
  useFollowList,
  type FollowListKind,
  type FollowListRow,
} from '@/data/follows';
import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useNextPage } from '@/data/useNextPage';
import { Loader } from '@/ui/controls/Loader';
import { useBottomSafeInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SkeletonRows } from '@/ui/states/Skeleton';
import { Space } from '@/ui/tokens';

import { FollowRow, FollowRowBones } from './FollowRow';

const LIST = { padding: Space.lg, gap: Space.sm } as const;

const EMPTY = {
  followers: { icon: 'people-outline', text: 'follows.emptyFollowers' },
  following: { icon: 'person-add-outline', text: 'follows.emptyFollowing' },
} as const;

const renderRow = ({ item }: { item: FollowListRow }) => <FollowRow row={item} />;

type FollowsPaneProps = {
  kind: FollowListKind;
  /** Whose list it is, unless the signed-in person's own. */
  targetId?: string;
  refetchProfile: () => Promise<unknown>;
};

export function FollowsPane({ kind, targetId, refetchProfile }: FollowsPaneProps) {
  const { translate } = useTranslate();
  const bottomInset = useBottomSafeInset();
  const list = useFollowList(kind, targetId);
  const loadMore = useNextPage(list, list.data?.length);
  const refreshControl = usePullToRefreshControl(
    usePullToRefresh(() => whileOnline(Promise.all([list.refetch(), refetchProfile()]))),
  );
  const hasFailed = hasLoadFailed(list);

  if (isFollowListsPrivate(list.error)) {
    return (
      <EmptyState
        icon="lock-closed-outline"
        title={translate('follows.privateTitle')}
        subtitle={translate('follows.privateHint')}
      />
    );
  }

  if (!list.data && !hasFailed) {
    return (
      <SkeletonRows count={8} style={LIST}>
        <FollowRowBones />
      </SkeletonRows>
    );
  }

  const { icon, text } = EMPTY[kind];
  return (
    <FlatList
      data={list.data}
      keyExtractor={(row) => row.profile_id}
      renderItem={renderRow}
      initialNumToRender={20}
      refreshControl={refreshControl}
      onEndReached={loadMore}
      onEndReachedThreshold={0.5}
      contentContainerStyle={[LIST, { flexGrow: 1, paddingBottom: Space.lg + bottomInset }]}
      ListFooterComponent={
        list.isFetchingNextPage ? <Loader style={{ alignSelf: 'center' }} /> : null
      }
      ListEmptyComponent={
        hasFailed ? (
          <LoadErrorState retrying={list.isFetching} onRetry={() => void list.refetch()} />
        ) : targetId ? (
          // The own lists' texts speak to their owner.
          <EmptyState icon={icon} title={translate(`${text}Other`)} />
        ) : (
          <EmptyState icon={icon} title={translate(text)} subtitle={translate(`${text}Hint`)} />
        )
      }
    />
  );
}
