import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { Avatar } from '@/ui/controls/Avatar';
import { Badge } from '@/ui/controls/Badge';
import { Pressable } from '@/ui/controls/Pressable';
import { RatingStars } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Layout, Radius, Space } from '@/ui/tokens';

import { isAutomatic, type Review } from '../review';

const LOWEST_POSITIVE = 4;

function direction({ from_buyer }: Review, isWritten: boolean) {
  if (isWritten) return from_buyer ? 'reviews.toSeller' : 'reviews.toBuyer';
  return from_buyer ? 'reviews.fromBuyer' : 'reviews.fromSeller';
}

function sentiment(review: Review) {
  if (isAutomatic(review)) return { label: 'reviews.autoBadge', tone: 'neutral' } as const;
  return review.rating >= LOWEST_POSITIVE
    ? ({ label: 'reviews.filters.positive', tone: 'success' } as const)
    : ({ label: 'reviews.filters.negative', tone: 'danger' } as const);
}

type ReviewHeaderProps = {
  review: Review;
  person: { id: string; name: string; avatarUrl?: string | null };
  isWritten: boolean;
  /** The picture opens the person's profile. */
  isLinked: boolean;
};

export function ReviewHeader({ review, person, isWritten, isLinked }: ReviewHeaderProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const { label, tone } = sentiment(review);
  const avatar = <Avatar size={36} name={person.name} avatarUrl={person.avatarUrl} />;

  return (
    <View style={[Layout.row2, { gap: Space.md }]}>
      {isLinked ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={person.name}
          hitSlop={Space.xs}
          onPress={() => router.navigate(`/user/${person.id}`)}
          style={{ borderRadius: Radius.pill }}
        >
          {avatar}
        </Pressable>
      ) : (
        avatar
      )}
      <View style={Layout.textColumnLoose}>
        {/* Where the name would be cut to a few letters, the badge takes the next line. */}
        <View style={[Layout.row2, { flexWrap: 'wrap', rowGap: Space.hair }]}>
          <Text rung="bodySmallStrong" numberOfLines={1} style={{ flexShrink: 1 }}>
            {person.name}
          </Text>
          <Badge
            label={translate(direction(review, isWritten))}
            emphasis="soft"
            size="sm"
            style={{ alignSelf: 'center' }}
          />
        </View>
        <RatingStars rating={review.rating} size="xs" />
      </View>
      <Badge label={translate(label)} tone={tone} emphasis="soft" size="sm" />
    </View>
  );
}
