import type { IconName } from '@/ui/controls/Icon';
import type { TextKey } from '@/ui/i18n';

import { isAutomatic, type Sale, type SaleReview } from '../reviews/review';
import { canEditReview, canSubmitNewReview } from '../reviews/windows';

type ReviewCell = {
  label: TextKey;
  /** Stands in for the stars of a rating that isn't there. */
  icon?: IconName;
  /** Invited: a rating of one's own is still missing, and may be given. */
  state: 'invited' | 'editable' | 'closed';
};

/** What a sale's card offers about the viewer's rating. */
export function reviewCell(
  sale: Pick<Sale, 'sold_at' | 'review_window_started_at'>,
  own: Pick<SaleReview, 'created_at' | 'source'> | null,
  now: number,
): ReviewCell {
  if (!own) {
    return canSubmitNewReview(sale, now)
      ? { label: 'reviews.rateAction', icon: 'star-outline', state: 'invited' }
      : { label: 'reviews.windowClosedAction', icon: 'time-outline', state: 'closed' };
  }
  if (!canEditReview(own, now)) {
    const label = isAutomatic(own) ? 'reviews.autoBadge' : 'reviews.ratedAction';
    return { label, state: 'closed' };
  }
  return isAutomatic(own)
    ? { label: 'reviews.replaceAutoAction', state: 'invited' }
    : { label: 'reviews.editAction', state: 'editable' };
}
