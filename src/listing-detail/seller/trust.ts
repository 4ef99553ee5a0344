import type { SellerProfile } from '@/data/listings/listing';
import { formatResponseBucket } from '@/data/response-time';
import { translatorOf, type Language } from '@/ui/i18n';

export type Ratings = { rating_count: number; rating_average: number };

export function ratingText(ratings: Ratings | undefined, language: Language) {
  if (!ratings?.rating_count) return null;
  const count = ratings.rating_count;
  const reviews = translatorOf(language)('listing.detail.reviewsCount', { count });
  return `${Number(ratings.rating_average).toFixed(1)} · ${reviews}`;
}

export const responseLine = (
  { profile_response_stats: stats }: SellerProfile,
  language: Language,
) =>
  formatResponseBucket(
    { respondedCount: stats?.responded_count, medianSeconds: stats?.median_response_seconds },
    language,
  );

export const memberSince = (seller: SellerProfile, language: Language) =>
  translatorOf(language)('listing.detail.memberSince', {
    year: new Date(seller.created_at).getFullYear(),
  });

/** All that speaks for a seller, in one line. */
export const trustSummary = (
  seller: SellerProfile,
  ratings: Ratings | undefined,
  language: Language,
) =>
  [
    ratingText(ratings, language),
    seller.phone_verified_at && translatorOf(language)('profile.verified.phone'),
    responseLine(seller, language),
  ]
    .filter(Boolean)
    .join(' · ');
