import { Platform, Text, View } from 'react-native';

import { formatDistance } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { Badge } from '@/ui/controls/Badge';
import { Icon } from '@/ui/controls/Icon';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, MaxFontScale, Radius, rung, Space } from '@/ui/tokens';

import { useGridLayout } from '../grid/grid-layout';
import { PhotoMask } from '../PhotoMask';
import { photoRatio, type ListingCardProps } from './listing-card';

const PLACEHOLDER_WIDTH = 50;

/** In a browser the fades, most of them out of sight, take a fifth of the work of scrolling. */
const COVER_FADE_MS = Platform.OS === 'web' ? 0 : undefined;

function DistancePill({ distanceM }: { distanceM: number }) {
  const theme = useTheme();
  const { language } = useTranslate();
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
        {formatDistance(distanceM, language)}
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
  const { photoDisplayWidth: gridPhotoWidth } = useGridLayout();
  const isSold = status === 'sold';

  return (
    <View
      style={{
        width: '100%',
        aspectRatio: aspectRatio ?? photoRatio(photoWidth, photoHeight),
        minHeight: photoPath ? undefined : 110,
        backgroundColor: theme.photoWell,
        // A long press is the card's; on a picture a browser would offer to save it.
        pointerEvents: 'none',
      }}
    >
      {photoPath ? (
        <Photo
          path={photoPath}
          displayWidth={photoDisplayWidth ?? gridPhotoWidth}
          placeholderPath={photoPath}
          placeholderWidth={PLACEHOLDER_WIDTH}
          recyclingKey={id}
          transition={COVER_FADE_MS}
          style={{ width: '100%', height: '100%', opacity: isSold ? 0.55 : 1 }}
        />
      ) : (
        <View style={Layout.fillCentered}>
          <Icon name="pricetags-outline" size="xl" color={theme.borderHover} />
        </View>
      )}
      {isSold && <PhotoMask label={translate('listing.statuses.sold')} size="md" />}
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
