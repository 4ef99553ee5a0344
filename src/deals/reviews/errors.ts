import { matchErrorCode } from '@/data/backend/error-codes';
import type { TextKey } from '@/ui/i18n';

export const reviewSubmissionErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, {
    review_edit_window_expired: 'reviews.errors.editExpired',
    review_submission_window_expired: 'reviews.errors.windowExpired',
  }) ?? 'reviews.errors.submitFailed';

export const replyErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, {
    reply_edit_window_expired: 'reviews.reply.editExpired',
    invalid_reply_body: 'reviews.reply.invalidBody',
    user_suspended: 'reviews.reply.suspended',
  }) ?? 'reviews.reply.error';

export const followupErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, {
    followup_edit_window_expired: 'reviews.followup.editExpired',
    invalid_followup_body: 'reviews.followup.invalidBody',
    user_suspended: 'reviews.followup.suspended',
  }) ?? 'reviews.followup.error';
