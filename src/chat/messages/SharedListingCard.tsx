import { View } from 'react-native';

import { ChatCard, ChatCardBody, ChatCardHeader } from '@/chat-cards/ChatCard';
import type { Message } from '@/data/conversations/records';
import { formatPrice } from '@/data/format';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { Icon } from '@/ui/controls/Icon';
import { ClampedText, Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, rung } from '@/ui/tokens';

import { ListingCover } from '../ListingCover';

export function SharedListingCard({ listing }: { listing: Message['shared_listing'] }) {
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

  return (
    <ChatCard accessibilityLabel={title} onPress={() => openListing(listing.id)}>
      <ChatCardHeader tone="tint" icon="pricetags" title={title} />
      <ChatCardBody style={Layout.row2}>
        <ListingCover listing={listing} size={64} />
        <View style={Layout.textColumn}>
          <ClampedText
            fullText={listing.title ?? ''}
            lines={2}
            style={[rung('bodySmall', 'semibold'), { lineHeight: 18, color: theme.text }]}
          />
          {listing.price_mxn !== null && (
            <Text weight="heavy" color="price">
              {formatPrice(listing.price_mxn, language)}
            </Text>
          )}
          {listing.status === 'sold' && (
            <Text rung="caption" color="textSecondary">
              {translate('listing.statuses.sold')}
            </Text>
          )}
        </View>
        <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />
      </ChatCardBody>
    </ChatCard>
  );
}
