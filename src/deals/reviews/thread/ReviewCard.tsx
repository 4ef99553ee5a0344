import { useRouter } from 'expo-router';

import { ChatCard, ChatCardActions, ChatCardBody, ChatCardHeader } from '@/chat-cards/ChatCard';
import { ChatCardRow } from '@/chat-cards/ChatCardRow';
import type { ReviewEmbed } from '@/data/conversations/records';
import { Button } from '@/ui/controls/Button';
import { RatingStars } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { useTranslate, type TextKey } from '@/ui/i18n';

import { isAutomatic } from '../review';

type ReviewCardProps = {
  /** Null while it is hidden from the viewer. */
  review: ReviewEmbed | null;
  mine: boolean;
  reviewerName: string;
  timestamp?: string | null;
  saleId?: string | null;
};

function titleKey({ review, mine, reviewerName }: ReviewCardProps): TextKey {
  if (review && isAutomatic(review)) return 'reviews.autoTitle';
  if (mine) return 'reviews.chatCardTitleMine';
  return reviewerName ? 'reviews.chatCardTitle' : 'reviews.chatCardTitleOther';
}

/** A rating as a message of the thread. */
export function ReviewCard(props: ReviewCardProps) {
  const { translate } = useTranslate();
  const { review, mine, reviewerName, timestamp, saleId } = props;
  const title = translate(titleKey(props), { name: reviewerName });
  return (
    <ChatCardRow mine={mine} timestamp={timestamp}>
      {review ? (
        <VisibleReview review={review} title={title} mine={mine} />
      ) : (
        <HiddenReview title={title} saleId={saleId} />
      )}
    </ChatCardRow>
  );
}

function HiddenReview({ title, saleId }: { title: string; saleId?: string | null }) {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <ChatCard>
      <ChatCardHeader tone="gold" icon="lock-closed-outline" title={title} />
      <ChatCardBody>
        <Note textKey="reviews.hiddenHint" />
      </ChatCardBody>
      {saleId ? (
        <ChatCardActions>
          <Button
            title={translate('reviews.rateAction')}
            size="sm"
            onPress={() => router.navigate(`/review/${saleId}`)}
            style={{ flex: 1 }}
          />
        </ChatCardActions>
      ) : null}
    </ChatCard>
  );
}

type VisibleReviewProps = { review: ReviewEmbed; title: string; mine: boolean };

function VisibleReview({ review, title, mine }: VisibleReviewProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const isAuto = isAutomatic(review);
  const body = isAuto ? '' : review.body?.trim();

  return (
    <ChatCard accessibilityLabel={title} onPress={() => router.navigate(`/sale/${review.sale_id}`)}>
      <ChatCardHeader
        tone={isAuto ? 'muted' : 'gold'}
        icon={isAuto ? 'time-outline' : 'star'}
        title={title}
      />
      <ChatCardBody>
        <RatingStars rating={review.rating} />
        {body ? (
          <Text rung="bodySmall" weight="plain" leading={1.4} numberOfLines={3}>
            {body}
          </Text>
        ) : (
          <Note textKey={isAuto ? 'reviews.autoHint' : 'reviews.emptyBody'} />
        )}
        {mine && review.revealed_at === null && (
          <Text rung="caption" weight="plain" color="textSecondary">
            {translate('reviews.waitingForTheirs')}
          </Text>
        )}
      </ChatCardBody>
    </ChatCard>
  );
}

function Note({ textKey }: { textKey: TextKey }) {
  const { translate } = useTranslate();
  return (
    <Text rung="bodySmall" weight="plain" color="textSecondary" leading={1.4}>
      {translate(textKey)}
    </Text>
  );
}
