import { StyleSheet, View } from 'react-native';

import type { ListingEmbed } from '@/data/conversations/records';
import { firstBySortOrder } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { Icon } from '@/ui/controls/Icon';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

type ListingCoverProps = { listing: ListingEmbed | null; size: number; priority?: 'low' };

/** A listing's first photo as a small tile. */
export function ListingCover({ listing, size, ...photo }: ListingCoverProps) {
  const theme = useTheme();
  const path = firstBySortOrder(listing?.listing_photos)?.storage_path;
  const glyph = <Icon name="image-outline" color={theme.textSecondary} />;
  return (
    <View
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        overflow: 'hidden',
        borderRadius: Radius.sm,
        backgroundColor: theme.photoWell,
      }}
    >
      {path ? (
        <Photo
          {...photo}
          path={path}
          displayWidth={size}
          fallback={glyph}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        glyph
      )}
    </View>
  );
}
