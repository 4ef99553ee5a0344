import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { hasCompleteListingCard } from '@/data/listings/listing';
import type { ProfileOverview } from '@/data/profile-data';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { Icon } from '@/ui/controls/Icon';
import { SectionHeader } from '@/ui/controls/SectionHeader';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';

import { ProfileCard, RAIL_TILE_SIZE } from '../profile-card';
import { SellerItemsRail } from '../SellerItemsRail';

const LISTINGS_SHOWN = 10;

export function ForSaleSection({ listings }: Pick<ProfileOverview, 'listings'>) {
  const theme = useTheme();
  const router = useRouter();
  const { translate } = useTranslate();
  const selling = listings.filter((row) => row.status === 'active' && hasCompleteListingCard(row));
  const isSelling = selling.length > 0;

  return (
    <View style={ProfileCard.section}>
      <SectionHeader
        title={translate('profile.sellingTitle')}
        actionLabel={isSelling ? translate('common.viewAll') : undefined}
        onActionPress={() => router.push('/my-listings')}
      />
      {isSelling ? (
        <Card>
          <SellerItemsRail items={selling.slice(0, LISTINGS_SHOWN)} tileSize={RAIL_TILE_SIZE} />
        </Card>
      ) : (
        <Card style={{ alignItems: 'center', gap: Space.sm, padding: Space.lg }}>
          <Icon name="pricetags-outline" color={theme.tint} />
          <Text
            rung="bodySmall"
            weight="plain"
            color="textSecondary"
            style={{ textAlign: 'center' }}
          >
            {translate('myListings.empty')}
          </Text>
          <Button
            title={translate('myListings.publishCta')}
            variant="secondary"
            size="compact"
            onPress={() => router.push('/listing/new')}
          />
        </Card>
      )}
    </View>
  );
}
