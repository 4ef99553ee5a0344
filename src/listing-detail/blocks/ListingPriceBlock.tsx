import { View } from 'react-native';

import { formatCount, formatPublishedWhen } from '@/data/format';
import type { CompleteListing, ListingStatus } from '@/data/listings/listing';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { ConditionHighlight } from './ConditionHighlight';
import { PriceText } from './PriceText';

const BANNERS: Partial<Record<ListingStatus, TextKey>> = {
  sold: 'listing.detail.soldBanner',
  reserved: 'listing.detail.reservedBanner',
};

type ListingPriceBlockProps = { listing: CompleteListing; isDesktop: boolean };

export function ListingPriceBlock({ listing, isDesktop }: ListingPriceBlockProps) {
  const { translate, language } = useTranslate();
  const when = useAsOfNow(() => formatPublishedWhen(listing.created_at, language));
  const banner = BANNERS[listing.status];

  return (
    <View style={{ gap: Space.sm, marginTop: isDesktop ? 0 : Space.md, marginBottom: Space.xs }}>
      <View style={{ ...Layout.wrap1, alignItems: 'center', columnGap: Space.sm }}>
        <PriceText
          priceMxn={listing.price_mxn}
          originalPriceMxn={listing.original_price_mxn}
          weight={isDesktop ? 'plain' : 'heavy'}
        />
        <ConditionHighlight label={translate(`listing.conditions.${listing.condition}`)} />
      </View>
      <Text
        selectable
        accessibilityRole="header"
        serif
        rung="title"
        weight="semibold"
        style={{ lineHeight: 28 }}
      >
        {listing.title}
      </Text>
      <View style={Layout.row2}>
        <Text rung="label" weight="plain" color="textSecondary" style={{ flex: 1 }}>
          {translate('listing.detail.publishedOn', { when })}
        </Text>
        <View style={{ ...Layout.row2, gap: Space.md, flexShrink: 0 }}>
          <EngagementMetric
            icon="chatbubble-ellipses-outline"
            text="listing.detail.wantCount"
            count={listing.want_count}
          />
          <EngagementMetric
            icon="eye-outline"
            text="listing.detail.viewCount"
            count={listing.view_count}
          />
        </View>
      </View>
      {banner && <StatusBanner text={translate(banner)} />}
    </View>
  );
}

type EngagementMetricProps = { icon: IconName; text: TextKey; count: number };

function EngagementMetric({ icon, text, count }: EngagementMetricProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  if (count <= 0) return null;
  return (
    <View style={Layout.row1}>
      <Icon name={icon} size="sm" color={theme.textSecondary} />
      <Text rung="label" weight="plain" color="textSecondary" scale="chrome">
        {translate(text, { count, formattedCount: formatCount(count, language) })}
      </Text>
    </View>
  );
}

function StatusBanner({ text }: { text: string }) {
  const theme = useTheme();
  return (
    <View
      style={{
        marginTop: Space.sm,
        padding: Space.md,
        borderRadius: Radius.md,
        backgroundColor: theme.tintSoft,
      }}
    >
      <Text
        rung="caption"
        weight="heavy"
        color="onTintSoft"
        style={{ letterSpacing: 0.6, textAlign: 'center', textTransform: 'uppercase' }}
      >
        {text}
      </Text>
    </View>
  );
}
