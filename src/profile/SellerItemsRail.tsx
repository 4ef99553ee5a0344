import { View } from 'react-native';

import { firstBySortOrder, formatPrice } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { PhotoMask } from '@/listing-cards/PhotoMask';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { Icon } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Rail } from '@/ui/controls/Rail';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { useTheme } from '@/ui/theme';
import { Layout, PressedOpacity, Radius, Space, TypeSize } from '@/ui/tokens';

const TILES_IN_VIEW = 4;
const PRICE_INSET = 6;
/** Of a heavy digit, as a share of the font size. */
const DIGIT_WIDTH = 0.6;

/** The side of the tiles of which four fill a rail of this width. */
export const sellerTileSize = (width: number) =>
  (width - 2 * Space.lg - (TILES_IN_VIEW - 1) * Space.md) / TILES_IN_VIEW;

type RailListing = {
  id: string;
  title: string | null;
  price_mxn: number | null;
  status?: string | null;
  listing_photos?: { storage_path: string; sort_order: number }[] | null;
};

type SellerItemsRailProps = { items: RailListing[]; tileSize: number };

/** A seller's listings side by side. */
export function SellerItemsRail({ items, tileSize }: SellerItemsRailProps) {
  return (
    <Rail contentContainerStyle={{ padding: Space.lg, gap: Space.md }}>
      {items.map((listing) => (
        <Tile key={listing.id} listing={listing} size={tileSize} />
      ))}
    </Rail>
  );
}

function Tile({ listing, size }: { listing: RailListing; size: number }) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const openListing = useOpenListing();
  const cover = firstBySortOrder(listing.listing_photos);
  const isSold = listing.status === 'sold';

  return (
    <PlainPressable
      accessibilityRole="button"
      accessibilityLabel={spoken(
        listing.title,
        listing.price_mxn != null && formatPrice(listing.price_mxn, language),
        isSold && translate('listing.statuses.sold'),
      )}
      onPress={() => openListing(listing.id)}
      style={({ pressed }) => ({
        width: size,
        height: size,
        borderRadius: Radius.sm,
        overflow: 'hidden',
        backgroundColor: theme.photoWell,
        opacity: pressed ? PressedOpacity.surface : 1,
      })}
    >
      {cover ? (
        <Photo
          path={cover.storage_path}
          displayWidth={size}
          priority="low"
          style={{ width: '100%', height: '100%', opacity: isSold ? 0.55 : 1 }}
        />
      ) : (
        <View style={Layout.fillCentered}>
          <Icon name="pricetags-outline" size="lg" color={theme.borderHover} />
        </View>
      )}
      {isSold && <PhotoMask label={translate('listing.statuses.sold')} />}
      {listing.price_mxn != null && <PricePill pesos={listing.price_mxn} tileSize={size} />}
    </PlainPressable>
  );
}

function PricePill({ pesos, tileSize }: { pesos: number; tileSize: number }) {
  const theme = useTheme();
  const { language } = useTranslate();
  // A small tile has no room for the "MX" of the English format, and a browser shrinks no text by itself.
  const price = formatPrice(pesos, language).replace(/^MX/, '');
  const room = tileSize - 4 * PRICE_INSET;
  const fontSize = Math.min(TypeSize.caption, room / (price.length * DIGIT_WIDTH));
  return (
    <View
      style={{
        position: 'absolute',
        left: PRICE_INSET,
        bottom: PRICE_INSET,
        maxWidth: tileSize - 2 * PRICE_INSET,
        paddingHorizontal: PRICE_INSET,
        paddingVertical: Space.hair,
        borderRadius: Radius.pill,
        backgroundColor: theme.overlay,
      }}
    >
      <Text
        rung="caption"
        weight="heavy"
        color="onOverlay"
        scale="chrome"
        numberOfLines={1}
        adjustsFontSizeToFit
        style={{ fontSize }}
      >
        {price}
      </Text>
    </View>
  );
}
