import { View } from 'react-native';

import type { ListingEmbed } from '@/data/conversations/records';
import { formatPrice } from '@/data/format';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { Button } from '@/ui/controls/Button';
import { Pressable } from '@/ui/controls/Pressable';
import { ClampedText, Text } from '@/ui/controls/Text';
import { TextLink } from '@/ui/controls/TextLink';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, rung, Space } from '@/ui/tokens';

import { ListingCover } from '../ListingCover';
import { Bar } from './Bar';

const COVER = 56;
const ROW = { ...Layout.row2, gap: Space.md };

type ChatListingBarProps = {
  listingId: string;
  /** Null when it has been deleted or removed. */
  listing: ListingEmbed | null;
  onMakeOffer?: () => void;
};

/** What the conversation is about. */
export function ChatListingBar({ listingId, listing, onMakeOffer }: ChatListingBarProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  const openListing = useOpenListing();

  if (!listing || listing.status === 'deleted') {
    return (
      <Bar style={ROW}>
        <ListingCover listing={null} size={COVER} />
        <Text rung="bodySmall" color="textSecondary" style={{ flex: 1 }}>
          {translate('chats.listingUnavailable')}
        </Text>
      </Bar>
    );
  }

  const title = [listing.title, listing.status === 'sold' && translate('chats.aboutSold')];
  return (
    <Bar style={ROW}>
      <Pressable
        {...hoverProps}
        feedback="fade"
        accessibilityRole="link"
        onPress={() => openListing(listingId)}
        style={[ROW, { flex: 1 }]}
      >
        <ListingCover listing={listing} size={COVER} />
        <View style={Layout.textColumn}>
          <ClampedText
            fullText={title.filter(Boolean).join(' · ')}
            lines={1}
            style={[rung('bodySmall', 'semibold'), { color: theme.text }]}
          />
          {listing.price_mxn !== null && (
            <Text weight="heavy" color="price">
              {formatPrice(listing.price_mxn, language)}
            </Text>
          )}
        </View>
        {!onMakeOffer && (
          <TextLink label={translate('chats.viewListing')} size="sm" hovered={isHovered} />
        )}
      </Pressable>
      {onMakeOffer && (
        <Button title={translate('offers.cardTitle')} size="sm" onPress={onMakeOffer} />
      )}
    </Bar>
  );
}
