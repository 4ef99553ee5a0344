import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { Pressable, ScrollView, View } from 'react-native';

import { ListingRowCard } from '@/listing-cards/rows/ListingRowCard';
import { usePublicProfileListings } from '@/data/profile-data';
import { DeferredReportSheet } from '@/moderation/DeferredReportSheet';
import type { ReportTarget } from '@/moderation/data';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { Text } from '@/ui/controls/Text';
import { Specimen } from '@/ui/gallery/Specimen';
import { showToast } from '@/ui/overlays/toasts';
import { Layout, Space } from '@/ui/tokens';

import { FollowButton } from './FollowButton';
import { RAIL_TILE_SIZE } from './profile-card';
import { ProfileSkeleton } from './ProfileSkeleton';
import { SellerItemsRail, sellerTileSize } from './SellerItemsRail';
import { ShortcutGrid } from './ShortcutGrid';

const ODD_LISTINGS = [
  { id: 'sold', title: 'Sold, no photo', price_mxn: 450, status: 'sold' },
  { id: 'free', title: 'Free', price_mxn: 0 },
  { id: 'dear', title: 'Dear', price_mxn: 10_000_000 },
];

const OWN_LISTINGS = [
  { id: 'draft', title: null, price_mxn: null, status: 'draft' },
  { id: 'sold', title: 'Sold', price_mxn: 0, status: 'sold', want_count: 1 },
  { id: 'wanted', title: 'Wanted', price_mxn: 450, status: 'active', want_count: 12 },
  {
    id: 'dear',
    title: 'A title that needs more than the two lines that it gets, on any phone',
    price_mxn: 9_500_000,
    original_price_mxn: 10_000_000,
    status: 'reserved',
    want_count: 1234,
  },
  { id: 'removed', title: 'Removed', price_mxn: 80, status: 'removed' },
];

const SHORTCUTS = [undefined, 1, 99, 100, 12].map((count, index) => ({
  key: String(index),
  icon: 'heart-outline' as const,
  label: index === 4 ? 'A label too long for one line' : 'Favoritos',
  count,
  onPress: () => {},
}));

/** Following, a seller's listings, shortcuts and reports, about one user: /social-playground?user=<id> */
export function SocialPlayground() {
  const { user = '' } = useLocalSearchParams<{ user?: string }>();
  const listings = usePublicProfileListings(user).data?.pages[0]?.items ?? [];
  const [railWidth, setRailWidth] = useState(0);
  const [targetType, setTargetType] = useState<ReportTarget>('user');
  const [isReporting, setIsReporting] = useState(false);

  function report(target: ReportTarget) {
    setTargetType(target);
    setIsReporting(true);
  }

  return (
    <ScrollView contentContainerStyle={Layout.formPage}>
      <Specimen title="Follow" stacked>
        <Pressable style={Layout.rowBetween} onPress={() => showToast({ title: 'Row pressed' })}>
          <Text>A row that can be pressed</Text>
          <FollowButton userId={user} size="sm" />
        </Pressable>
        <FollowButton userId={user} />
      </Specimen>
      <Specimen title="Report">
        <Button title="Report user" size="sm" onPress={() => report('user')} />
        <Button title="Report sale" size="sm" onPress={() => report('sale')} />
      </Specimen>
      <Specimen title="Rails" stacked>
        <Card>
          <View onLayout={({ nativeEvent }) => setRailWidth(nativeEvent.layout.width)}>
            {railWidth > 0 && (
              <SellerItemsRail
                items={[...ODD_LISTINGS, ...listings]}
                tileSize={sellerTileSize(railWidth)}
              />
            )}
          </View>
        </Card>
        <Card>
          <SellerItemsRail items={listings} tileSize={RAIL_TILE_SIZE} />
        </Card>
      </Specimen>
      <Specimen title="Own listings" stacked>
        {OWN_LISTINGS.map((listing) => (
          <ListingRowCard
            key={listing.id}
            variant="owned"
            listing={listing}
            onShare={listing.status === 'draft' ? undefined : () => showToast({ title: 'Share' })}
            onBump={listing.status === 'active' ? () => showToast({ title: 'Bump' }) : undefined}
          />
        ))}
      </Specimen>
      <ShortcutGrid title="Shortcuts" items={SHORTCUTS} />
      <View style={{ marginTop: Space.lg }}>
        <ProfileSkeleton />
      </View>
      <DeferredReportSheet
        visible={isReporting}
        onClose={() => setIsReporting(false)}
        targetType={targetType}
        targetId={user}
      />
    </ScrollView>
  );
}
