import { View } from 'react-native';

import { Card } from '@/ui/controls/Card';
import { Skeleton } from '@/ui/states/Skeleton';
import { Radius, Shadows, Space } from '@/ui/tokens';

type ListingCardSkeletonProps = {
  size?: 'default' | 'compact';
  aspectRatio?: number;
  showLocation?: boolean;
};

export function ListingCardSkeleton({
  size = 'default',
  aspectRatio = 1,
  showLocation = true,
}: ListingCardSkeletonProps) {
  const isCompact = size === 'compact';
  return (
    // A shadow would fill the gaps between the cards with the colour of their bones.
    <Card style={{ ...Shadows.none, borderWidth: 0, borderRadius: Radius.sm }}>
      <Skeleton width="100%" radius={0} style={{ aspectRatio }} />
      <View style={{ gap: Space.sm, padding: Space.sm }}>
        <Skeleton width="88%" height={isCompact ? 10 : 12} radius="pill" />
        <Skeleton width={72} height={isCompact ? 13 : 15} radius="pill" />
        {showLocation && <Skeleton width="55%" height={9} radius="pill" />}
        {!isCompact && (
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: Space.xs }}>
            <Skeleton width={18} height={18} radius="pill" />
            <Skeleton width="45%" height={9} radius="pill" />
            <Skeleton width={30} height={9} radius="pill" style={{ marginLeft: 'auto' }} />
          </View>
        )}
      </View>
    </Card>
  );
}
