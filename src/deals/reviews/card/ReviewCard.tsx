import { useRouter } from 'expo-router';
import { useWindowDimensions, View } from 'react-native';

import { profileName } from '@/data/format';
import { useUserId } from '@/data/session';
import { useTaxonomyName } from '@/data/taxonomy';
import { Badge } from '@/ui/controls/Badge';
import { Card } from '@/ui/controls/Card';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate, type Translate } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { Layout, LayoutSpacing, Radius, Space } from '@/ui/tokens';

import { isAutomatic, type Review } from '../review';
import { ReplyFooter } from './ReplyFooter';
import { ReviewHeader } from './ReviewHeader';
import { ReviewMeta } from './ReviewMeta';
import { Followup, Reply } from './ReviewNotes';
import { ReviewPhotoGrid } from './ReviewPhotoGrid';

const MAX_CONTENT_WIDTH = 360;
const CONTENT = { gap: Space.md, padding: Space.lg };

/** The room for photos in a card that spans the page. */
export function useReviewContentWidth() {
  const { width } = useWindowDimensions();
  return Math.min(MAX_CONTENT_WIDTH, width - 2 * (LayoutSpacing.pageGutter + Space.lg));
}

type ReviewCardProps = {
  review: Review;
  /** A card of a list opens the sale's detail, where the card has links, photos to open and replies. */
  variant?: 'list' | 'detail';
  /** One's own written review shows whom it is about instead of its author. */
  perspective?: 'received' | 'written';
  contentWidth: number;
};

export function ReviewCard({
  review,
  variant = 'list',
  perspective = 'received',
  contentWidth,
}: ReviewCardProps) {
  const router = useRouter();
  const userId = useUserId();
  const { translate } = useTranslate();
  const isDetail = variant === 'detail';
  const isWritten = perspective === 'written';
  const person = isWritten ? reviewee(review) : reviewer(review);

  const content = (
    <>
      <ReviewHeader review={review} person={person} isWritten={isWritten} isLinked={isDetail} />
      <Comment review={review} lines={isDetail ? undefined : 4} />
      <Tags tags={review.tags} />
      <ReviewPhotoGrid
        photos={review.photos}
        containerWidth={contentWidth}
        reviewerName={isWritten ? translate('reviews.written.mine') : person.name}
        interactive={isDetail}
      />
      <Followup review={review} />
      <Reply review={review} />
      {isWritten && review.revealed_at === null && (
        <Text rung="label" weight="plain" color="textSecondary">
          {translate('reviews.waitingForTheirs')}
        </Text>
      )}
      <ReviewMeta review={review} isDetail={isDetail} />
    </>
  );

  return isDetail ? (
    <Card>
      <View style={CONTENT}>{content}</View>
      {userId === review.reviewee_id && <ReplyFooter review={review} />}
    </Card>
  ) : (
    <Card>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={spoken(
          person.name,
          translate('reviews.stars', { stars: review.rating }),
          commentOf(review, translate),
          translate('reviews.detail.open'),
        )}
        feedback="surface"
        onPress={() => router.navigate(`/sale/${review.sale_id}`)}
        // The card clips a focus ring that lies outside.
        style={[CONTENT, { outlineOffset: -2, borderRadius: Radius.md }]}
      >
        {content}
      </Pressable>
    </Card>
  );
}

const reviewer = (review: Review) => ({
  id: review.reviewer_id,
  name: profileName({
    display_name: review.reviewer_display_name,
    username: review.reviewer_username,
  }),
  avatarUrl: review.reviewer_avatar_url,
});

const reviewee = ({ counterparty, reviewee_id }: Review) => ({
  id: counterparty?.id ?? reviewee_id,
  name: profileName(counterparty),
  avatarUrl: counterparty?.avatar_url,
});

const commentOf = (review: Review, translate: Translate) =>
  isAutomatic(review) ? translate('reviews.autoHint') : review.body;

function Comment({ review, lines }: { review: Review; lines?: number }) {
  const { translate } = useTranslate();
  const comment = commentOf(review, translate);
  if (!comment) return null;
  return (
    <Text
      color={isAutomatic(review) ? 'textSecondary' : 'text'}
      leading={1.4}
      numberOfLines={lines}
    >
      {comment}
    </Text>
  );
}

function Tags({ tags }: Pick<Review, 'tags'>) {
  const nameOf = useTaxonomyName();
  if (tags.length === 0) return null;
  return (
    <View style={Layout.wrap1}>
      {tags.map((tag) => (
        <Badge
          key={tag.id}
          label={nameOf(tag)}
          tone={tag.sentiment === 'negative' ? 'danger' : 'success'}
          emphasis="soft"
          size="sm"
        />
      ))}
    </View>
  );
}
