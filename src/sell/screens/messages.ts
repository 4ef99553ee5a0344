import { matchErrorCode } from '@/data/backend/error-codes';
import type { TextKey, Translate } from '@/ui/i18n';

const REFUSALS = {
  save_unanswered: 'common.loadErrorHint',
  listing_is_not_draft: 'listing.errors.alreadyPosted',
  rate_limit_listings: 'listing.errors.rateLimited',
  user_suspended: 'moderation.suspended.actionBlocked',
} as const;

export const publishFailureMessage = (error: unknown): TextKey =>
  matchErrorCode(error, { too_many_drafts: 'listing.errors.tooManyDrafts', ...REFUSALS }) ??
  'listing.errors.uploadFailed';

export const saveFailureMessage = (error: unknown): TextKey =>
  matchErrorCode(error, REFUSALS) ?? 'auth.errors.generic';

export const bumpFailureMessage = (error: unknown): TextKey =>
  matchErrorCode(error, {
    bump_too_soon: 'myListings.bumpTooSoon',
    rate_limit_bumps_day: 'myListings.bumpDailyLimit',
  }) ?? 'myListings.bumpError';

/** Nothing once every photo is there. */
export const uploadingLabel = (
  { done, total }: { done: number; total: number },
  translate: Translate,
) => (done < total ? translate('listing.uploadingPhoto', { current: done + 1, total }) : undefined);
