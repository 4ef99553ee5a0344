import { ScrollView, View } from 'react-native';

import type { ProfileRow } from '@/data/profile-data';
import { useBottomSafeInset, useIsDesktop } from '@/ui/device';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout, LayoutSpacing } from '@/ui/tokens';

import { WithOwnProfile } from '../kit/WithOwnProfile';
import { ProfilePreview } from './ProfilePreview';
import { DiscoverySection, IdentitySection, ReputationSection } from './sections';

function OverviewSkeleton() {
  return (
    <SkeletonGroup style={[Layout.contentPageGrow, { flex: 1, overflow: 'hidden' }]}>
      {[250, 300, 150].map((height) => (
        <Skeleton key={height} width="100%" height={height} />
      ))}
    </SkeletonGroup>
  );
}

function Overview({ profile }: { profile: ProfileRow }) {
  const isDesktop = useIsDesktop();
  const bottomInset = useBottomSafeInset();
  return (
    <ScrollView
      contentContainerStyle={[
        Layout.contentPageGrow,
        { paddingBottom: LayoutSpacing.pageGutter + bottomInset },
        isDesktop && { flexDirection: 'row', alignItems: 'flex-start' },
      ]}
    >
      <View style={isDesktop && { width: 360, flexShrink: 0 }}>
        <ProfilePreview profile={profile} />
      </View>
      <View style={[{ gap: LayoutSpacing.cardGap }, isDesktop && { flex: 1, minWidth: 0 }]}>
        <IdentitySection profile={profile} />
        <DiscoverySection profile={profile} />
        <ReputationSection profile={profile} />
      </View>
    </ScrollView>
  );
}

export function EditProfileOverview() {
  return (
    <WithOwnProfile skeleton={<OverviewSkeleton />}>
      {(profile) => <Overview profile={profile} />}
    </WithOwnProfile>
  );
}
