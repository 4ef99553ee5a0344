import { View } from 'react-native';

import { ChatCard, ChatCardBody, ChatCardHeader } from '@/chat-cards/ChatCard';
import type { Message } from '@/data/conversations/records';
import { formatPrice } from '@/data/format';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { Icon } from '@/ui/controls/Icon';
import { ClampedText, Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { useTheme } from '@/ui/theme';
import { Layout, rung } from '@/ui/tokens';

import { ListingCover } from '../ListingCover';

type SharedListingCardProps = { writer: string; listing: Message['shared_listing'] };

export function SharedListingCard({ writer, listing }: SharedListingCardProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const openListing = useOpenListing();
  const title = translate('chats.listingMessage');

  if (!listing) {
    return (
      <ChatCard>
        <ChatCardHeader tone="muted" icon="pricetags-outline" title={title} />
        <ChatCardBody>
          <Text rung="label" weight="plain" color="textSecondary" style={{ lineHeight: 18 }}>
            {translate('chats.listingUnavailable')}
          </Text>
        </ChatCardBody>
      </ChatCard>
    );
  }

  const price = listing.price_mxn !== null && formatPrice(listing.price_mxn, language);
  const sold = listing.status === 'sold' && translate('listing.statuses.sold');
  return (
    <ChatCard
      accessibilityLabel={writer + spoken(title, listing.title, price, sold)}
      onPress={() => openListing(listing.id)}
    >
      <ChatCardHeader tone="tint" icon="pricetags" title={title} />
      <ChatCardBody style={Layout.row2}>
        <ListingCover listing={listing} size={64} />
        <View style={Layout.textColumn}>
          <ClampedText
            fullText={listing.title ?? ''}
            lines={2}
            style={[rung('bodySmall', 'semibold'), { lineHeight: 18, color: theme.text }]}
          />
          {price && (
            <Text weight="heavy" color="price">
              {price}
            </Text>
          )}
          {sold && (
            <Text rung="caption" color="textSecondary">
              {sold}
            </Text>
          )}
        </View>
        <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
      </ChatCardBody>
    </ChatCard>
  );
}
