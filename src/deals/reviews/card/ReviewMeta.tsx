import { View } from 'react-native';

import { formatPublishedWhen } from '@/data/format';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text, type TextProps } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import type { Review } from '../review';

/** The last line of a review: when it was written, and about which listing. */
export function ReviewMeta({ review, isDetail }: { review: Review; isDetail: boolean }) {
  const theme = useTheme();
  const openListing = useOpenListing();
  const { translate, language } = useTranslate();
  const { listing_id, listing_title } = review;
  const when = useAsOfNow(() => formatPublishedWhen(review.created_at, language));
  const isEdited = Date.parse(review.updated_at) > Date.parse(review.created_at);

  const listing = isDetail ? (
    <Pressable
      accessibilityRole="link"
      feedback="fade"
      hitSlop={6}
      onPress={() => openListing(listing_id)}
      style={{ flexShrink: 1 }}
    >
      <Small color="accentOnChrome" weight="semibold">
        {listing_title}
      </Small>
    </Pressable>
  ) : (
    <Small style={{ flexShrink: 1 }}>{listing_title}</Small>
  );

  return (
    <View style={Layout.row1}>
      <Small>{isEdited ? `${when} · ${translate('reviews.edited')}` : when}</Small>
      <View style={[Layout.row1, { flex: 1 }]}>
        {listing_title ? (
          <>
            <Small style={{ flexShrink: 0 }}>·</Small>
            {listing}
          </>
        ) : null}
      </View>
      {!isDetail && <Icon name="chevron-forward" size="sm" color={theme.textSecondary} />}
    </View>
  );
}

function Small(text: TextProps) {
  return <Text rung="caption" weight="plain" color="textSecondary" numberOfLines={1} {...text} />;
}
