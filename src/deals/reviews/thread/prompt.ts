import type { Translate } from '@/ui/i18n';

import { isAutomatic, type SaleReview } from '../review';
import {
  canEditReview,
  canSubmitNewReview,
  reviewSettlementDaysLeft,
  reviewSubmissionDaysLeft,
} from '../windows';

/** Earlier than this the days to rate aren't counted down. */
const COUNTDOWN_DAYS = 7;

export type PromptedSale = {
  soldAt: string;
  myReview: Pick<SaleReview, 'created_at' | 'source' | 'rating'> | null;
  reviewWindowStartedAt: string | null;
  otherName: string;
};

type Prompt = {
  title: string;
  hint?: string;
  action?: { title: string; variant: 'primary' | 'secondary' };
};

function deadlineHint(sale: PromptedSale, now: number, translate: Translate) {
  if (sale.reviewWindowStartedAt) {
    const count = reviewSettlementDaysLeft(sale.reviewWindowStartedAt, now);
    return count
      ? translate('reviews.deadlineHint', { count })
      : translate('reviews.deadlineHintDue');
  }
  const count = reviewSubmissionDaysLeft(sale.soldAt, now);
  return count !== null && count <= COUNTDOWN_DAYS
    ? translate('reviews.initialDeadlineHint', { count })
    : translate('reviews.streamPromptHint');
}

/** What the thread says and offers about the viewer's rating of a sale. */
export function reviewPrompt(sale: PromptedSale, now: number, translate: Translate): Prompt {
  const { myReview, soldAt, reviewWindowStartedAt, otherName } = sale;
  if (myReview) {
    const { action, ...texts }: Prompt = isAutomatic(myReview)
      ? {
          title: translate('reviews.autoTitle'),
          hint: translate('reviews.autoMineHint'),
          action: { title: translate('reviews.replaceAutoAction'), variant: 'primary' },
        }
      : {
          title: translate('reviews.yourReview'),
          action: { title: translate('reviews.editAction'), variant: 'secondary' },
        };
    return canEditReview(myReview, now) ? { ...texts, action } : texts;
  }

  const windows = { sold_at: soldAt, review_window_started_at: reviewWindowStartedAt };
  if (!canSubmitNewReview(windows, now))
    return { title: translate('reviews.initialWindowExpired') };
  return {
    title: otherName
      ? translate('reviews.streamPromptTitle', { name: otherName })
      : translate('reviews.streamPromptTitleOther'),
    hint: deadlineHint(sale, now, translate),
    action: { title: translate('reviews.rateAction'), variant: 'primary' },
  };
}
