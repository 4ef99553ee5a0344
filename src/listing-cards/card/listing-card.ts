import { profileName } from '@/data/format';
import type { ListingCardRow } from '@/data/listings/listing';
import { clamp } from '@/ui/clamp';

import type { NotInterestedTarget } from '../not-interested/not-interested';

const TRUSTED_SELLER_MIN_REVIEWS = 3;
const TRUSTED_SELLER_MIN_RATE = 90;

const DAY_MS = 86_400_000;

export type ListingCardProps = {
  id: string;
  title: string;
  priceMxn: number;
  originalPriceMxn?: number | null;
  photoPath?: string;
  /** The cover first. */
  photoPaths?: string[] | null;
  /** Size of the cover photo in pixels. */
  photoWidth?: number | null;
  photoHeight?: number | null;
  /** The place line: a meeting place or a city. */
  cityName?: string;
  distanceM?: number;
  /** Without one the listing is active, as in every feed. */
  status?: string | null;
  wantCount?: number | null;
  createdAt?: string;
  sellerId?: string;
  sellerName?: string;
  sellerAvatarUrl?: string | null;
  /** Stands in the seller's line in place of the name. */
  sellerByline?: string;
  sellerRatingCount?: number | null;
  sellerPositiveCount?: number | null;
  isFavorited?: boolean;
  favoriteCount?: number | null;
  size?: 'default' | 'compact';
  /** Width by height of the photo, whatever the cover's own. */
  aspectRatio?: number;
  photoDisplayWidth?: number;
  /** Run by a long press. */
  onRequestDismiss?: (target: NotInterestedTarget) => void;
};

export const listingCardProps = (row: ListingCardRow): ListingCardProps => ({
  id: row.id,
  title: row.title,
  priceMxn: row.price_mxn,
  originalPriceMxn: row.original_price_mxn,
  photoPath: row.photo_paths?.[0],
  photoPaths: row.photo_paths,
  photoWidth: row.cover_photo_width,
  photoHeight: row.cover_photo_height,
  sellerId: row.seller_id,
  sellerName: profileName({
    display_name: row.seller_display_name,
    username: row.seller_username,
  }),
  sellerAvatarUrl: row.seller_avatar_url,
  sellerRatingCount: row.seller_rating_count,
  sellerPositiveCount: row.seller_positive_count,
  isFavorited: row.is_favorited,
  favoriteCount: row.favorite_count,
  wantCount: row.want_count,
  createdAt: row.created_at,
});

/** Share of positive reviews as a whole percentage; nothing without reviews. */
export function positiveRate(ratingCount?: number | null, positiveCount?: number | null) {
  return ratingCount ? Math.round((100 * (positiveCount ?? 0)) / ratingCount) : null;
}

/** The rate to show as a mark of trust, once there are enough good reviews. */
export function trustedRate(ratingCount?: number | null, positiveCount?: number | null) {
  const rate = positiveRate(ratingCount, positiveCount);
  const isTrusted =
    rate !== null &&
    rate >= TRUSTED_SELLER_MIN_RATE &&
    (ratingCount ?? 0) >= TRUSTED_SELLER_MIN_REVIEWS;
  return isTrusted ? rate : null;
}

/** From the cutoff on, a distance says little and is left out. */
export const distanceForBadge = (distanceM?: number | null, cutoffM?: number) =>
  distanceM == null || (cutoffM !== undefined && distanceM >= cutoffM) ? undefined : distanceM;

/** The photo box follows the cover, but never gets very tall or flat. */
export function photoRatio(width?: number | null, height?: number | null) {
  if (!width || !height || width < 0 || height < 0) return 1;
  return clamp(width / height, 0.8, 1.25);
}

export function isFreshToday(createdAt: string | undefined, now = Date.now()) {
  if (!createdAt) return false;
  const ageMs = now - new Date(createdAt).getTime();
  return ageMs >= 0 && ageMs < DAY_MS;
}
