import { ScrollView, View } from 'react-native';

import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { useTranslate } from '@/ui/i18n';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import { BonesCard, Heading, type Bones } from '../CardParts';
import { useMyModerationStatus } from '../data';
import { AppealCard } from './AppealCard';
import { GoodStandingCard, SuspendedCard } from './StatusCards';

const BONES: Bones = [
  ['45%', 14],
  ['80%', 12],
  ['60%', 12],
];

export function AccountStatusScreen() {
  return useIsSignedOut() ? <SignedOutView icon="shield-checkmark-outline" /> : <AccountStatus />;
}

function AccountStatus() {
  const { translate } = useTranslate();
  const query = useMyModerationStatus();
  const reload = () => whileOnline(query.refetch());
  const refreshControl = usePullToRefreshControl(usePullToRefresh(reload));
  const status = query.data;

  return (
    <ScrollView
      alwaysBounceVertical
      refreshControl={refreshControl}
      contentContainerStyle={Layout.formPageGrow}
    >
      {hasLoadFailed(query) ? (
        <LoadErrorState onRetry={reload} retrying={query.isFetching} />
      ) : status === undefined ? (
        <SkeletonGroup>
          <BonesCard bones={BONES} />
        </SkeletonGroup>
      ) : (
        <View style={{ gap: Space.sm }}>
          {status?.suspendedAt ? <SuspendedCard status={status} /> : <GoodStandingCard />}
          {!!status?.appeals.length && (
            <Heading accessibilityRole="header" style={{ marginTop: Space.sm }}>
              {translate('moderation.appeal.listTitle')}
            </Heading>
          )}
          {status?.appeals.map((appeal) => (
            <AppealCard key={appeal.id} appeal={appeal} />
          ))}
        </View>
      )}
    </ScrollView>
  );
}
