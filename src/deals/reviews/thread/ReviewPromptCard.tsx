import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/controls/Card';
import { RatingStars } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { useIsLargeText } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { useReviewClock } from '../useReviewClock';
import { reviewPrompt, type PromptedSale } from './prompt';

/** The band across a thread at the point of its sale: asks for a rating, and then shows it. */
export function ReviewPromptCard({ saleId, ...sale }: PromptedSale & { saleId: string }) {
  const router = useRouter();
  const { translate } = useTranslate();
  const isStacked = useIsLargeText();
  const { soldAt, reviewWindowStartedAt, myReview } = sale;
  const now = useReviewClock({
    soldAt,
    reviewWindowStartedAt,
    reviewCreatedAt: myReview?.created_at,
  });
  const { title, hint, action } = reviewPrompt(sale, now, translate);

  return (
    <Card
      style={[
        Layout.row3,
        { width: '100%', padding: Space.md, paddingLeft: Space.lg },
        isStacked && { flexWrap: 'wrap' },
      ]}
    >
      <View style={Layout.textColumnLoose}>
        <Text rung="bodyStrong">{title}</Text>
        {myReview && <RatingStars rating={myReview.rating} />}
        {hint && (
          <Text rung="label" weight="plain" color="textSecondary" leading={1.35}>
            {hint}
          </Text>
        )}
      </View>
      {action && (
        <Button
          {...action}
          size="sm"
          onPress={() => router.navigate(`/review/${saleId}`)}
          style={[{ flexShrink: 0, paddingHorizontal: Space.lg }, isStacked && { width: '100%' }]}
        />
      )}
    </Card>
  );
}
