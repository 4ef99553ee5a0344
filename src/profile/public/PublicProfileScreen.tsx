import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { profileName } from '@/data/format';
import { hasLoadFailed } from '@/data/load-state';
import { usePublicProfileDetail, usePublicProfileListings } from '@/data/profile-data';
import { ProfileReviewsTab } from '@/deals/reviews/profile/ProfileReviewsTab';
import { useTranslate } from '@/ui/i18n';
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
import { useViewer } from './viewer';

export function PublicProfileScreen() {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { id, tab } = useLocalSearchParams<{ id: string; tab?: string }>();
  const { data: profile } = usePublicProfileDetail(id);
  const name = profileName(profile);
  useScreenTitle(name || translate('tabs.profile'));

  return (
    <View style={{ flex: 1, backgroundColor: theme.background }}>
      <DesktopHeader />
      <View key={id} style={{ flex: 1 }}>
        <ProfileTopBar profileId={id} name={name} isGone={profile === null} />
        <Profile id={id} firstTab={tab === 'reviews' || tab === 'activity' ? tab : 'listings'} />
      </View>
    </View>
  );
}

function Profile({ id, firstTab }: { id: string; firstTab: ProfileTab }) {
  const [chosenTab, setChosenTab] = useState<ProfileTab>();
  const tab = chosenTab ?? firstTab;
  const viewer = useViewer(id);
  const profile = usePublicProfileDetail(id);
  const listings = usePublicProfileListings(id);
  const reputation = useReputation(id);

  if (hasLoadFailed(profile)) {
    return (
      <LoadErrorState
        retrying={profile.isFetching}
        onRetry={() => void Promise.all([profile.refetch(), listings.refetch()])}
      />
    );
  }
  if (profile.data === null) return <NotFoundState />;
  if (!profile.data) return <ProfileSkeleton />;

  const header = (
    <ProfileHeader profile={profile.data} viewer={viewer} reputation={reputation}>
      <ProfileTabs
        value={tab}
        counts={{ listings: listingCount(listings), reviews: reputation.reviewCount }}
        onChange={setChosenTab}
        takesFocus={chosenTab !== undefined}
      />
    </ProfileHeader>
  );

  if (tab === 'reviews') {
    return <ProfileReviewsTab profileId={id} header={header} showWritten={viewer === 'owner'} />;
  }
  if (tab === 'activity') return <ActivityTab profileId={id} header={header} />;
  return <ListingsTab listings={listings} header={header} />;
}
