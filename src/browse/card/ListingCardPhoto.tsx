import { Text, useWindowDimensions, View } from 'react-native';

import { formatDistance } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { Badge } from '@/ui/controls/Badge';
import { Icon } from '@/ui/controls/Icon';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import {
  gridColumns,
  Layout,
  MaxContentWidth,
  MaxFontScale,
  Radius,
  rung,
  Space,
} from '@/ui/tokens';

import { photoRatio, type ListingCardProps } from './listing-card';

const PLACEHOLDER_WIDTH = 50;

/** How wide a card of a full-width grid draws its photo. */
function useGridPhotoWidth() {
  const width = Math.min(useWindowDimensions().width, MaxContentWidth);
  return width / gridColumns(width) - 2 * Space.xs;
}

function SoldMask() {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <View style={[Layout.fillCentered, { backgroundColor: theme.soldOverlay }]}>
      <View
        style={{
          paddingHorizontal: Space.md,
          paddingVertical: Space.xs,
          borderRadius: Radius.pill,
          backgroundColor: theme.surface,
        }}
      >
        <Text
          maxFontSizeMultiplier={MaxFontScale.chrome}
          style={[rung('label', 'heavy'), { color: theme.text }]}
        >
          {translate('listing.statuses.sold')}
        </Text>
      </View>
    </View>
  );
}

function DistancePill({ distanceM }: { distanceM: number }) {
  const theme = useTheme();
  return (
    <View
      style={{
        ...Layout.row1,
        position: 'absolute',
        left: Space.sm,
        bottom: Space.sm,
        gap: 3,
        paddingLeft: 6,
        paddingRight: Space.sm,
        paddingVertical: 3,
        borderRadius: Radius.pill,
        backgroundColor: 'rgba(0, 0, 0, 0.55)',
      }}
    >
      <Icon name="location" size="xs" color={theme.onOverlay} />
      <Text
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[rung('micro', 'bold'), { color: '#FFFFFF' }]}
      >
        {formatDistance(distanceM)}
      </Text>
    </View>
  );
}

/** The cover with the marks that lie on it. Its height is known before the photo is. */
export function ListingCardPhoto({
  id,
  photoPath,
  photoWidth,
  photoHeight,
  aspectRatio,
  photoDisplayWidth,
  distanceM,
  status,
}: ListingCardProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const gridPhotoWidth = useGridPhotoWidth();
  const isSold = status === 'sold';

  return (
    <View
      style={{
        width: '100%',
        aspectRatio: aspectRatio ?? photoRatio(photoWidth, photoHeight),
        minHeight: photoPath ? undefined : 110,
        backgroundColor: theme.photoWell,
      }}
    >
      {photoPath ? (
        <Photo
          path={photoPath}
          displayWidth={photoDisplayWidth ?? gridPhotoWidth}
          placeholderPath={photoPath}
          placeholderWidth={PLACEHOLDER_WIDTH}
          recyclingKey={id}
          style={{ width: '100%', height: '100%', opacity: isSold ? 0.55 : 1 }}
        />
      ) : (
        <View style={Layout.fillCentered}>
          <Icon name="pricetags-outline" size="xl" color={theme.borderHover} />
        </View>
      )}
      {isSold && <SoldMask />}
      {status && status !== 'active' && !isSold && (
        <Badge
          label={translate(`listing.statuses.${status}` as TextKey)}
          style={{ position: 'absolute', top: Space.md, left: Space.md }}
        />
      )}
      {!isSold && distanceM !== undefined && <DistancePill distanceM={distanceM} />}
    </View>
  );
}
