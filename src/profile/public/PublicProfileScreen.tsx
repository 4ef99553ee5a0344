import { useLocalSearchParams } from 'expo-router';
import { View } from 'react-native';

import { profileName } from '@/data/format';
import { hasLoadFailed } from '@/data/load-state';
import { usePublicProfileDetail, usePublicProfileListings } from '@/data/profile-data';
import { ProfileReviewsTab } from '@/deals/reviews/profile/ProfileReviewsTab';
import { useTranslate } from '@/ui/i18n';
import { AT_TOP } from '@/ui/list-start';
import { useScreenTitle } from '@/ui/navigation';
import { DesktopHeader } from '@/ui/ScreenShell';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { NotFoundState } from '@/ui/states/NotFoundState';
import { useTheme } from '@/ui/theme';

import { ActivityTab } from './ActivityTab';
import { listingCount, ListingsTab } from './ListingsTab';
import { ProfileHeader } from './ProfileHeader';
import { ProfileSkeleton } from './ProfileSkeleton';
import { ProfileTabs, type ProfileTab } from './ProfileTabs';
import { ProfileTopBar } from './ProfileTopBar';
import { useReputation } from './reputation';
import { useSteadyTabs, type SteadyTabs } from './useSteadyTabs';
import { useViewer } from './viewer';

export function PublicProfileScreen() {
  const theme = useTheme();
  const { id, tab } = useLocalSearchParams<{ id: string; tab?: string }>();

  return (
    <View style={{ flex: 1, backgroundColor: theme.background }}>
      <DesktopHeader />
      <Visit
        key={id}
        id={id}
        firstTab={tab === 'reviews' || tab === 'activity' ? tab : 'listings'}
      />
    </View>
  );
}

function Visit({ id, firstTab }: { id: string; firstTab: ProfileTab }) {
  const { translate } = useTranslate();
  const { data: profile } = usePublicProfileDetail(id);
  const name = profileName(profile);
  const tabs = useSteadyTabs(firstTab);
  useScreenTitle(name || translate('tabs.profile'));

  return (
    <View style={{ flex: 1 }}>
      <ProfileTopBar
        profileId={id}
        name={name}
        isGone={profile === null}
        scrollOffset={tabs.scrollOffset}
      />
      <Profile id={id} tabs={tabs} />
    </View>
  );
}

function Profile({ id, tabs }: { id: string; tabs: SteadyTabs }) {
  const { page, header, choose, tab, start, onScroll } = tabs;
  const viewer = useViewer(id);
  const profile = usePublicProfileDetail(id);
  const listings = usePublicProfileListings(id);
  const reputation = useReputation(id);

  // A later read that fails takes nothing away.
  if (profile.data === undefined && hasLoadFailed(profile)) {
    return (
      <LoadErrorState
        retrying={profile.isFetching}
        onRetry={() => void Promise.all([profile.refetch(), listings.refetch()])}
      />
    );
  }
  if (profile.data === null) return <NotFoundState />;
  if (!profile.data) return <ProfileSkeleton />;

  const top = (
    <ProfileHeader ref={header} profile={profile.data} viewer={viewer} reputation={reputation}>
      <ProfileTabs
        value={tab}
        counts={{ listings: listingCount(listings), reviews: reputation.reviewCount }}
        onChange={choose}
        takesFocus={start !== undefined}
      />
    </ProfileHeader>
  );

  const list = { header: top, start: start ?? AT_TOP, onScroll };
  return (
    <View ref={page} collapsable={false} style={{ flex: 1 }}>
      {tab === 'listings' && <ListingsTab {...list} listings={listings} />}
      {tab === 'reviews' && (
        <ProfileReviewsTab {...list} profileId={id} showWritten={viewer === 'owner'} />
      )}
      {tab === 'activity' && <ActivityTab {...list} profileId={id} />}
    </View>
  );
}
