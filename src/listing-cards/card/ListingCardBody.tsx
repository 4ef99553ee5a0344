import { useSyncExternalStore } from 'react';
import { Text, View } from 'react-native';

import { formatCount, formatPrice } from '@/data/format';
import { onFeedBegun } from '@/data/listings/feed';
import { Avatar } from '@/ui/controls/Avatar';
import { Badge } from '@/ui/controls/Badge';
import { Icon } from '@/ui/controls/Icon';
import { ClampedText } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, MaxFontScale, rung, Space } from '@/ui/tokens';

import { isFreshToday, trustedRate, type ListingCardProps } from './listing-card';

const SIZES = {
  default: {
    title: { ...rung('bodySmall', 'medium'), lineHeight: 18 },
    price: rung('bodyLarge', 'heavy'),
    small: rung('caption', 'plain'),
  },
  compact: {
    title: { ...rung('label', 'plain'), lineHeight: 16 },
    price: rung('bodySmall', 'bold'),
    small: rung('micro', 'plain'),
  },
} as const;

/** Room in the seller's line for the heart, which lies over the card. */
const HEART_ROOM = { width: 44, height: 20 };

const TAG = { emphasis: 'soft', size: 'sm' } as const;

function PriceRow({
  priceMxn,
  originalPriceMxn,
  interestCount,
  size,
}: {
  priceMxn: number;
  originalPriceMxn?: number | null;
  interestCount: number;
  size: keyof typeof SIZES;
}) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const { price, small } = SIZES[size];
  const isReduced = originalPriceMxn != null && originalPriceMxn > priceMxn;

  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        alignItems: 'baseline',
        columnGap: 6,
        rowGap: Space.hair,
      }}
    >
      <Text style={[price, { flexShrink: 1, color: theme.price }]}>
        {formatPrice(priceMxn, language)}
      </Text>
      {isReduced && (
        <Text
          style={[
            small,
            { flexShrink: 1, color: theme.textSecondary, textDecorationLine: 'line-through' },
          ]}
        >
          {formatPrice(originalPriceMxn, language)}
        </Text>
      )}
      {interestCount > 0 && (
        <Text
          maxFontSizeMultiplier={MaxFontScale.chrome}
          style={[small, { flexShrink: 0, color: theme.textSecondary }]}
        >
          {translate('listing.cardWantCount', {
            count: interestCount,
            formattedCount: formatCount(interestCount, language),
          })}
        </Text>
      )}
    </View>
  );
}

/** The mark of trust stands here: beside avatar and heart it would leave the name three letters. */
function Tags({ isFresh, trusted }: { isFresh: boolean; trusted: number | null }) {
  const { translate } = useTranslate();
  if (!isFresh && trusted === null) return null;
  return (
    <View style={Layout.wrap1}>
      {isFresh && (
        <Badge {...TAG} label={translate('listing.tags.freshToday')} icon="flash" tone="warning" />
      )}
      {trusted !== null && (
        <Badge
          {...TAG}
          label={translate('listing.tags.positivePercent', { percent: trusted })}
          accessibilityLabel={translate('listing.tags.positiveRate', { percent: trusted })}
          icon="shield-checkmark"
          tone="success"
        />
      )}
    </View>
  );
}

function SellerRow({
  name,
  byline = name,
  avatarUrl,
  hasHeart,
}: {
  name: string;
  byline?: string;
  avatarUrl?: string | null;
  hasHeart: boolean;
}) {
  const theme = useTheme();
  return (
    <View style={{ ...Layout.row1, minHeight: HEART_ROOM.height }}>
      <Avatar size={20} avatarUrl={avatarUrl} name={name} />
      <ClampedText
        fullText={byline}
        lines={1}
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[rung('caption', 'plain'), { flexShrink: 1, color: theme.textSecondary }]}
      />
      {hasHeart && <View style={{ ...HEART_ROOM, marginLeft: 'auto', flexShrink: 0 }} />}
    </View>
  );
}

export function ListingCardBody({
  title,
  priceMxn,
  originalPriceMxn,
  cityName,
  wantCount,
  createdAt,
  sellerName,
  sellerAvatarUrl,
  sellerByline,
  sellerRatingCount,
  sellerPositiveCount,
  size = 'default',
  isActive,
  hasHeart,
}: ListingCardProps & { isActive: boolean; hasHeart: boolean }) {
  const theme = useTheme();
  const { title: titleStyle, small } = SIZES[size];
  const hasSeller = size === 'default' && !!sellerName;
  const askIfFresh = () => isActive && isFreshToday(createdAt);
  const isFresh = useSyncExternalStore(onFeedBegun, askIfFresh, askIfFresh);

  return (
    <View style={{ gap: Space.xs, padding: Space.sm }}>
      <ClampedText fullText={title} lines={2} style={[titleStyle, { color: theme.text }]} />
      <PriceRow
        priceMxn={priceMxn}
        originalPriceMxn={originalPriceMxn}
        interestCount={isActive ? (wantCount ?? 0) : 0}
        size={size}
      />
      <Tags
        isFresh={isFresh}
        trusted={hasSeller ? trustedRate(sellerRatingCount, sellerPositiveCount) : null}
      />
      {cityName ? (
        <View style={{ ...Layout.row1, gap: Space.hair }}>
          <Icon name="location-outline" size="xs" color={theme.textSecondary} />
          <ClampedText
            fullText={cityName}
            lines={1}
            maxFontSizeMultiplier={MaxFontScale.chrome}
            style={[small, { flexShrink: 1, color: theme.textSecondary }]}
          />
        </View>
      ) : null}
      {hasSeller ? (
        <SellerRow
          name={sellerName}
          byline={sellerByline}
          avatarUrl={sellerAvatarUrl}
          hasHeart={hasHeart}
        />
      ) : null}
    </View>
  );
}
