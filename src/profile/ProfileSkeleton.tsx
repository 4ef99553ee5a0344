import { View } from 'react-native';

import { Card } from '@/ui/controls/Card';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Radius, Space } from '@/ui/tokens';

import { ProfileCard, RAIL_TILE_SIZE, useCoverHeight } from './profile-card';

/** The cover while it loads; `topInset` reaches under the status bar. */
export function ProfileCoverBone({ topInset = 0 }: { topInset?: number }) {
  const height = useCoverHeight();
  return <Skeleton width="100%" height={height + topInset} radius={0} />;
}

function GridBones() {
  return (
    <View style={ProfileCard.section}>
      <Skeleton width={110} height={12} radius="pill" />
      <Skeleton width="100%" height={84} />
    </View>
  );
}

function RailBones() {
  const tile = <Skeleton width={RAIL_TILE_SIZE} height={RAIL_TILE_SIZE} radius={Radius.sm} />;
  return (
    <View style={ProfileCard.section}>
      <Skeleton width={120} height={18} radius="pill" />
      <View style={ProfileCard.railRow}>
        {tile}
        {tile}
        {tile}
      </View>
    </View>
  );
}

export function ProfileSkeleton() {
  return (
    <SkeletonGroup style={ProfileCard.stack}>
      <Card>
        <ProfileCoverBone />
        <View style={ProfileCard.body}>
          <View style={ProfileCard.row}>
            <Skeleton width={64} height={64} radius="pill" style={ProfileCard.coverLift} />
            <View style={ProfileCard.info}>
              <Skeleton width={150} height={15} radius="pill" />
              <Skeleton width={170} height={11} radius="pill" style={{ marginTop: Space.sm }} />
            </View>
          </View>
          <Skeleton width={230} height={13} radius="pill" />
        </View>
      </Card>
      <GridBones />
      <GridBones />
      <RailBones />
    </SkeletonGroup>
  );
}
