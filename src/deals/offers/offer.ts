import type { Tables } from '@/data/backend/database.types';
import { matchErrorCode } from '@/data/backend/error-codes';
import { digitsOf } from '@/ui/fields/AmountInput';
import type { TextKey } from '@/ui/i18n';

/** Its status is pending, accepted, rejected, countered, withdrawn or expired; only the first is open. */
export type Offer = Tables<'listing_offers'>;

const MAX_OFFER_MXN = 10_000_000;

export const isValidOfferAmount = (value: unknown): value is number =>
  typeof value === 'number' && Number.isInteger(value) && value >= 1 && value <= MAX_OFFER_MXN;

/** The pesos that a text's digits spell, or null when they can't be offered. */
export function parseAmount(text: string) {
  const amount = Number(digitsOf(text));
  return isValidOfferAmount(amount) ? amount : null;
}

/** How far an offer lies below the listed price; null when it doesn't. */
export function discountPercent(amountMxn: number, listingPriceMxn?: number | null) {
  if (!listingPriceMxn || amountMxn >= listingPriceMxn) return null;
  return Math.round((100 * (listingPriceMxn - amountMxn)) / listingPriceMxn);
}

export const offerErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, {
    user_suspended: 'moderation.suspended.actionBlocked',
    blocked: 'offers.errors.blocked',
    offer_already_pending: 'offers.errors.alreadyPending',
    offer_already_resolved: 'offers.errors.alreadyResolved',
    offer_expired: 'offers.errors.expired',
    not_your_turn: 'offers.errors.notYourTurn',
    not_offer_author: 'offers.errors.notAuthor',
    not_offer_participant: 'offers.errors.notParticipant',
    listing_is_not_active: 'offers.errors.listingNotActive',
    invalid_offer_amount: 'offers.invalidAmount',
  }) ?? 'offers.error';
