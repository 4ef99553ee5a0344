import { FlatList, View } from 'react-native';

import { profileName } from '@/data/format';
import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { Avatar } from '@/ui/controls/Avatar';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { Text } from '@/ui/controls/Text';
import { useIsLargeText } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useBlockedUsers, useUnblockUser, type BlockedUserRow } from './data';

const AVATAR_SIZE = 40;
const PAGE = { ...Layout.formPageGrow, gap: Space.sm };
const ROW = { ...Layout.row2, padding: Space.lg };

const renderRow = ({ item }: { item: BlockedUserRow }) => <BlockedUser {...item} />;

export const BlockedUsersScreen = () =>
  useIsSignedOut() ? <SignedOutView icon="ban-outline" /> : <BlockedUsers />;

function BlockedUsers() {
  const { translate } = useTranslate();
  const blocks = useBlockedUsers();
  const reload = () => whileOnline(blocks.refetch());
  const refreshControl = usePullToRefreshControl(usePullToRefresh(reload));
  const hasFailed = hasLoadFailed(blocks);

  if (!hasFailed && !blocks.data && blocks.isFetching) return <Loading />;
  return (
    <FlatList
      data={hasFailed ? [] : blocks.data}
      keyExtractor={(row) => row.blocked_id}
      renderItem={renderRow}
      refreshControl={blocks.isEnabled ? refreshControl : undefined}
      contentContainerStyle={PAGE}
      ListEmptyComponent={
        hasFailed ? (
          <LoadErrorState onRetry={reload} retrying={blocks.isFetching} />
        ) : (
          <EmptyState icon="ban-outline" title={translate('moderation.block.empty')} />
        )
      }
    />
  );
}

function BlockedUser({ blocked_id, profiles: profile }: BlockedUserRow) {
  const { translate } = useTranslate();
  const unblock = useUnblockUser();
  const oneAtATime = useOneAtATime();
  const { attempt } = useFailure();
  const isStacked = useIsLargeText();
  const name = profileName(profile);
  return (
    <Card style={[ROW, isStacked && { flexWrap: 'wrap' }]}>
      <Avatar size={AVATAR_SIZE} avatarUrl={profile?.avatar_url} name={name} />
      <View style={Layout.textColumn}>
        <Text rung="bodyStrong" numberOfLines={2}>
          {name}
        </Text>
        {!!profile?.username && (
          <Text rung="label" color="textSecondary">
            @{profile.username}
          </Text>
        )}
      </View>
      <Button
        size="sm"
        variant="secondary"
        title={translate('moderation.block.unblock')}
        loading={unblock.isPending}
        style={isStacked && { width: '100%' }}
        // A failure shows by the row that stays.
        onPress={() => oneAtATime(() => attempt(() => unblock.mutateAsync(blocked_id)))}
      />
    </Card>
  );
}

const Loading = () => (
  <SkeletonRows count={4} style={PAGE}>
    <Card style={ROW}>
      <Skeleton width={AVATAR_SIZE} height={AVATAR_SIZE} radius="pill" />
      <View style={{ flex: 1, gap: Space.sm }}>
        <Skeleton width="45%" height={12} radius="pill" />
        <Skeleton width="30%" height={10} radius="pill" />
      </View>
      <Skeleton width={92} height={32} radius="pill" />
    </Card>
  </SkeletonRows>
);
