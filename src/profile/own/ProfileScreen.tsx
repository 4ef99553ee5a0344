import { useIsFocused } from 'expo-router';
import { useScrollToTop } from 'expo-router/react-navigation';
import { useRef } from 'react';
import { ScrollView } from 'react-native';

import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useMyProfileOverview } from '@/data/profile-data';
import { useAuth } from '@/data/session';
import { useUnreadNotificationCount } from '@/notifications/data';
import { Card } from '@/ui/controls/Card';
import { useIsDesktop, useTabBarInset } from '@/ui/device';
import { ScreenShell } from '@/ui/ScreenShell';
import { FadeOverSkeleton } from '@/ui/states/FadeOverSkeleton';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Layout, Space } from '@/ui/tokens';

import { PROFILE_COLUMN_WIDTH, ProfileCard } from '../profile-card';
import { ProfileSkeleton } from '../ProfileSkeleton';
import { ForSaleSection } from './ForSaleSection';
import { ModerationSection } from './ModerationSection';
import { OwnProfileCard } from './OwnProfileCard';
import { PageHeader } from './PageHeader';
import { Shortcuts } from './Shortcuts';

const WIDE_PAGE = {
  maxWidth: PROFILE_COLUMN_WIDTH,
  gap: Space.xl,
  paddingTop: Space.xxl,
  paddingBottom: Space.max,
};

export function ProfileScreen() {
  const { session, isLoading } = useAuth();
  const tabBarInset = useTabBarInset();
  return (
    <ScreenShell>
      {session || isLoading ? (
        <OwnProfile isSignedIn={Boolean(session)} />
      ) : (
        <SignedOutView
          variant="card"
          icon="person-circle-outline"
          showSignup
          paddingBottom={tabBarInset}
        />
      )}
    </ScreenShell>
  );
}

function OwnProfile({ isSignedIn }: { isSignedIn: boolean }) {
  const isDesktop = useIsDesktop();
  const tabBarInset = useTabBarInset();
  const overview = useMyProfileOverview({ enabled: useIsFocused() });
  const unread = useUnreadNotificationCount();
  const refreshControl = usePullToRefreshControl(
    usePullToRefresh(() => whileOnline(Promise.all([overview.refetch(), unread.refetch()]))),
  );
  const scroller = useRef<ScrollView>(null);
  useScrollToTop(scroller);

  return (
    <ScrollView
      ref={scroller}
      alwaysBounceVertical
      scrollEnabled={isSignedIn}
      refreshControl={refreshControl}
      contentContainerStyle={[
        Layout.formPage,
        isDesktop ? WIDE_PAGE : { paddingBottom: Space.xl + tabBarInset },
      ]}
    >
      <PageHeader hasButtons={isSignedIn} unreadCount={unread.data} />
      {hasLoadFailed(overview) ? (
        <Card>
          <LoadErrorState retrying={overview.isFetching} onRetry={() => void overview.refetch()} />
        </Card>
      ) : (
        <FadeOverSkeleton skeleton={<ProfileSkeleton />} contentStyle={ProfileCard.stack}>
          {overview.data && (
            <>
              <OwnProfileCard {...overview.data} />
              <Shortcuts {...overview.data} />
              <ForSaleSection listings={overview.data.listings} />
              <ModerationSection />
            </>
          )}
        </FadeOverSkeleton>
      )}
    </ScrollView>
  );
}
