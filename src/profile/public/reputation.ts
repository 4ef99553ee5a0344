import { useUserPresence } from '@/data/presence';
import { formatResponseBucket } from '@/data/response-time';
import { useProfileReviewStats } from '@/deals/reviews/data/stats';
import { positiveRate } from '@/listing-cards/card/listing-card';
import { useTranslate } from '@/ui/i18n';

import { usePublicProfileSummary } from './summary';

/** What a profile says beyond its own row. Whatever can't be read is left out. */
export function useReputation(profileId: string) {
  const { language } = useTranslate();
  const summary = usePublicProfileSummary(profileId).data;
  const stats = useProfileReviewStats(profileId).data;
  const { presenceByUserId, now } = useUserPresence([profileId]);
  const reviewCount = stats?.rating_count ?? 0;

  return {
    reviewCount,
    positivePercent: positiveRate(reviewCount, stats?.positive_count),
    phoneVerifiedAt: summary?.phone_verified_at,
    replyTime: formatResponseBucket(
      {
        respondedCount: summary?.response_responded_count,
        medianSeconds: summary?.response_median_seconds,
      },
      language,
    ),
    presence: presenceByUserId[profileId],
    now,
  };
}

export type Reputation = ReturnType<typeof useReputation>;
