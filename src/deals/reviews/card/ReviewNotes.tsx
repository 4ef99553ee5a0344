import { View, type ViewStyle } from 'react-native';

import { formatPublishedWhen } from '@/data/format';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Radius, Space, type ColorKey } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import type { Review } from '../review';
import { isFollowupEdited, isReplyEdited } from '../windows';

/** What the reviewer added later. */
export function Followup({ review }: { review: Review }) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const { followup_at: addedAt } = review;
  const when = useAsOfNow(() => addedAt && formatPublishedWhen(addedAt, language));
  return (
    <Note
      label={[
        translate('reviews.followup.title'),
        when,
        isFollowupEdited(review) && translate('reviews.followup.edited'),
      ]}
      labelColor="textSecondary"
      body={review.followup_body}
      style={{ paddingLeft: Space.md, borderLeftWidth: 2, borderColor: theme.border }}
    />
  );
}

/** What the person who was rated answered. */
export function Reply({ review }: { review: Review }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <Note
      label={[
        translate(review.from_buyer ? 'reviews.reply.fromSeller' : 'reviews.reply.fromBuyer'),
        isReplyEdited(review) && translate('reviews.reply.edited'),
      ]}
      labelColor="onTintSoft"
      body={review.reply_body}
      style={{ padding: Space.md, borderRadius: Radius.sm, backgroundColor: theme.tintSoft }}
    />
  );
}

type NoteProps = {
  label: (string | null | false)[];
  labelColor: ColorKey;
  body: string | null;
  style: ViewStyle;
};

function Note({ label, labelColor, body, style }: NoteProps) {
  if (!body) return null;
  return (
    <View style={[{ gap: Space.xs }, style]}>
      <Text rung="caption" color={labelColor}>
        {label.filter(Boolean).join(' · ')}
      </Text>
      <Text rung="bodySmall" weight="plain" leading={1.4}>
        {body}
      </Text>
    </View>
  );
}
