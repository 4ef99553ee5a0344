import type { Review, Sale } from './review';

const DAY_MS = 86_400_000;

/** From the sale, for the first of the two ratings. */
const REVIEW_SUBMISSION_WINDOW_MS = 30 * DAY_MS;
/** From the first rating, until five stars are recorded for the side that stays silent. */
const REVIEW_SETTLEMENT_WINDOW_MS = 7 * DAY_MS;
const REVIEW_EDIT_WINDOW_MS = DAY_MS;
const REPLY_EDIT_WINDOW_MS = DAY_MS;
const FOLLOWUP_EDIT_WINDOW_MS = DAY_MS;

export const REPLY_BODY_MAX = 1000;
export const FOLLOWUP_BODY_MAX = 1000;

const REFRESH_MARGIN_MS = 50;

type Timestamp = string | null | undefined;

/** NaN without a valid start, which is then neither open nor ahead in any comparison. */
const msLeft = (start: Timestamp, windowMs: number, now: number) =>
  Date.parse(start ?? '') + windowMs - now;

const isOpen = (start: Timestamp, windowMs: number, now: number) =>
  msLeft(start, windowMs, now) >= 0;

function daysLeft(start: Timestamp, windowMs: number, now: number) {
  const left = msLeft(start, windowMs, now);
  return Number.isNaN(left) ? null : Math.max(0, Math.ceil(left / DAY_MS));
}

/** Once one side has rated, the other may until its automatic rating is recorded, however late. */
export function canSubmitNewReview(
  sale: Pick<Sale, 'sold_at' | 'review_window_started_at'>,
  now = Date.now(),
) {
  return sale.review_window_started_at
    ? isOpen(sale.review_window_started_at, Infinity, now)
    : isOpen(sale.sold_at, REVIEW_SUBMISSION_WINDOW_MS, now);
}

export const canEditReview = (review: Pick<Review, 'created_at'>, now = Date.now()) =>
  isOpen(review.created_at, REVIEW_EDIT_WINDOW_MS, now);

export const reviewSubmissionDaysLeft = (soldAt: Timestamp, now = Date.now()) =>
  daysLeft(soldAt, REVIEW_SUBMISSION_WINDOW_MS, now);

export const reviewSettlementDaysLeft = (reviewWindowStartedAt: Timestamp, now = Date.now()) =>
  daysLeft(reviewWindowStartedAt, REVIEW_SETTLEMENT_WINDOW_MS, now);

export const canReplyToReview = ({ replied_at }: Pick<Review, 'replied_at'>, now = Date.now()) =>
  !replied_at || isOpen(replied_at, REPLY_EDIT_WINDOW_MS, now);

export const canAddFollowup = ({ followup_at }: Pick<Review, 'followup_at'>, now = Date.now()) =>
  !followup_at || isOpen(followup_at, FOLLOWUP_EDIT_WINDOW_MS, now);

export const isReplyEdited = (review: Pick<Review, 'reply_updated_at'>) =>
  Boolean(review.reply_updated_at);

export const isFollowupEdited = (review: Pick<Review, 'followup_updated_at'>) =>
  Boolean(review.followup_updated_at);

export type ReviewTimes = {
  soldAt: Timestamp;
  reviewWindowStartedAt: Timestamp;
  /** Of the viewer's own review. */
  reviewCreatedAt: Timestamp;
};

/** How long until just after a count of days drops or the edit window ends; null when nothing will. */
export function nextReviewPromptRefreshMs({
  soldAt,
  reviewWindowStartedAt,
  reviewCreatedAt,
  now = Date.now(),
}: ReviewTimes & { now?: number }) {
  const toRate = reviewWindowStartedAt
    ? msLeft(reviewWindowStartedAt, REVIEW_SETTLEMENT_WINDOW_MS, now)
    : msLeft(soldAt, REVIEW_SUBMISSION_WINDOW_MS, now);
  const toEdit = msLeft(reviewCreatedAt, REVIEW_EDIT_WINDOW_MS, now);
  const changes = [toRate > 0 ? toRate % DAY_MS || DAY_MS : 0, toEdit].filter((ms) => ms > 0);
  return changes.length > 0 ? Math.min(...changes) + REFRESH_MARGIN_MS : null;
}
