import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ListingCardGrid } from '@/listing-cards/grid/ListingCardGrid';
import { Divider } from '@/ui/controls/Divider';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Space } from '@/ui/tokens';

import { ProfileCard } from '../profile-card';
import { ProfileCoverBone } from '../ProfileSkeleton';
import { ProfileTabsSkeleton } from './ProfileTabs';

export function ProfileSkeleton() {
  const { top } = useSafeAreaInsets();
  const header = (
    <SkeletonGroup>
      <ProfileCoverBone topInset={top} />
      <View style={ProfileCard.body}>
        <View style={ProfileCard.row}>
          <Skeleton width={72} height={72} radius="pill" style={ProfileCard.coverLift} />
          <View style={[ProfileCard.info, { gap: Space.sm }]}>
            <Skeleton width="60%" height={15} radius="pill" />
            <Skeleton width={110} height={11} radius="pill" />
            <Skeleton width="70%" height={10} radius="pill" />
          </View>
        </View>
      </View>
      <ProfileTabsSkeleton />
      <Divider />
    </SkeletonGroup>
  );
  return <ListingCardGrid loading items={[]} header={header} />;
}
