import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { formatPublishedWhen, profileName } from '@/data/format';
import { Photo } from '@/data/media/Photo';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { RatingStars } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { IconDisc } from '../IconDisc';
import type { ActivityEvent } from './activity';

const PHOTO_SIDE = 48;

const KINDS = {
  review: { icon: 'star-outline', text: 'profile.activity.reviewed' },
  sold: { icon: 'bag-check-outline', text: 'profile.activity.sold' },
  listed: { icon: 'pricetag-outline', text: 'profile.activity.listed' },
} as const;

const kindOf = (type: string) => KINDS[type === 'review' || type === 'sold' ? type : 'listed'];

const ROW = { flexDirection: 'row', gap: Space.md, paddingHorizontal: Space.lg } as const;

/** One event of a timeline, with the line that leads to the next. */
export function ActivityItem({ event, isLast }: { event: ActivityEvent; isLast: boolean }) {
  const theme = useTheme();
  const router = useRouter();
  const { translate, language } = useTranslate();
  const { icon, text } = kindOf(event.event_type);
  const { listing_id: listingId } = event;
  const when = useAsOfNow(() => formatPublishedWhen(event.occurred_at, language));
  const name = profileName({
    display_name: event.reviewer_display_name,
    username: event.reviewer_username,
  });

  const content = (
    <>
      <View style={{ alignItems: 'center' }}>
        <IconDisc icon={icon} size={36} />
        {!isLast && (
          <View
            style={{
              flex: 1,
              width: StyleSheet.hairlineWidth,
              marginBottom: -Space.sm,
              backgroundColor: theme.border,
            }}
          />
        )}
      </View>
      <View style={[Layout.textColumnLoose, { paddingBottom: Space.md }]}>
        <Text rung="bodySmallStrong">{when}</Text>
        <Text rung="label" weight="medium" color="textSecondary">
          {translate(text, { name })}
        </Text>
        {event.rating !== null && <RatingStars rating={event.rating} size="xs" />}
        {!!event.review_body && (
          <Text rung="bodySmall" weight="plain" leading={1.4} numberOfLines={2}>
            {event.review_body}
          </Text>
        )}
        {!!event.listing_title && <Listing title={event.listing_title} path={event.photo_path} />}
      </View>
    </>
  );

  if (!listingId) return <View style={ROW}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      feedback="fade"
      onPress={() => router.push(`/listing/${listingId}`)}
      style={ROW}
    >
      {content}
    </Pressable>
  );
}

function Listing({ title, path }: { title: string; path: string | null }) {
  const theme = useTheme();
  const frame = { width: PHOTO_SIDE, height: PHOTO_SIDE, borderRadius: Radius.sm };
  return (
    <View style={[Layout.row2, { gap: Space.md, marginTop: Space.xs }]}>
      <View style={[frame, { overflow: 'hidden', backgroundColor: theme.photoWell }]}>
        {path ? (
          <Photo path={path} displayWidth={PHOTO_SIDE} priority="low" style={frame} />
        ) : (
          <View style={Layout.fillCentered}>
            <Icon name="image-outline" color={theme.textSecondary} />
          </View>
        )}
      </View>
      <Text rung="bodySmall" numberOfLines={2} style={{ flex: 1 }}>
        {title}
      </Text>
    </View>
  );
}
