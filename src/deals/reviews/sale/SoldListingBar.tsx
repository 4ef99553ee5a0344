import { View } from 'react-native';

import { formatShortDate } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { Text } from '@/ui/controls/Text';
import { useIsLargeText } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Layout, Radius, Space } from '@/ui/tokens';

import type { SaleReviewDetail } from '../review';

const THUMB = 48;

type SoldListingBarProps = { listing: NonNullable<SaleReviewDetail['listing']>; soldAt: string };

export function SoldListingBar({ listing, soldAt }: SoldListingBarProps) {
  const openListing = useOpenListing();
  const { translate, language } = useTranslate();
  const isStacked = useIsLargeText();
  return (
    <Card
      style={[Layout.row2, { gap: Space.md, padding: Space.md }, isStacked && { flexWrap: 'wrap' }]}
    >
      {listing.photo_path && (
        <Photo
          path={listing.photo_path}
          displayWidth={THUMB}
          style={{ width: THUMB, height: THUMB, borderRadius: Radius.sm }}
        />
      )}
      <View style={Layout.textColumn}>
        <Text rung="bodySmall" weight="semibold" numberOfLines={2}>
          {listing.title}
        </Text>
        <Text rung="caption" weight="plain" color="textSecondary">
          {translate('reviews.detail.soldOn', { date: formatShortDate(soldAt, language) })}
        </Text>
      </View>
      <Button
        title={translate('reviews.detail.viewListing')}
        variant="secondary"
        size="sm"
        style={isStacked && { width: '100%' }}
        onPress={() => openListing(listing.id)}
      />
    </Card>
  );
}
