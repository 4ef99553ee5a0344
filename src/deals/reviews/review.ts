import type { Tables } from '@/data/backend/database.types';
import type { ProfileRef } from '@/data/format';

type ReviewRow = Tables<'listing_reviews'>;

/** A review as it comes with its sale. `source` is member, or auto for a side that didn't rate in time. */
export type SaleReview = Pick<
  ReviewRow,
  'id' | 'reviewer_id' | 'reviewee_id' | 'rating' | 'body' | 'created_at' | 'updated_at' | 'source'
>;

export type Sale = Pick<
  Tables<'listing_sales'>,
  'id' | 'listing_id' | 'buyer_id' | 'seller_id' | 'sold_at' | 'review_window_started_at'
> & {
  /** The viewer's own, and the other side's once it is revealed. */
  listing_reviews: SaleReview[];
};

export type ReviewPhoto = Pick<
  Tables<'listing_review_photos'>,
  'id' | 'storage_path' | 'width' | 'height'
>;

/** `applies_to` is the role of the person whom the tag may describe: buyer, seller or both. */
export type ReviewTag = Tables<'review_tags'>;

/** A review as the lists show it. */
export type Review = Omit<ReviewRow, 'id'> & {
  review_id: string;
  from_buyer: boolean;
  reviewer_username: string | null;
  reviewer_display_name: string | null;
  reviewer_avatar_url: string | null;
  /** Empty when the listing can't be read. */
  listing_title: string;
  listing_photo_path: string | null;
  photos: ReviewPhoto[];
  tags: Pick<ReviewTag, 'id' | 'slug' | 'name_es' | 'name_en' | 'sentiment'>[];
  /** Whom the review is about, in the list of one's own. */
  counterparty?: ProfileRef | null;
};

export type SaleReviewDetail = {
  sale_id: string;
  buyer_id: string;
  seller_id: string;
  sold_at: string;
  listing: { id: string; title: string; photo_path: string | null } | null;
  reviews: Review[];
};

export type FacetTag = Pick<ReviewTag, 'id' | 'name_es' | 'name_en'> & { count: number };

/** How many of a profile's reviews there are of each kind. */
export type ReviewFacets = {
  total: number;
  positive: number;
  negative: number;
  with_photos: number;
  with_text: number;
  from_buyers: number;
  from_sellers: number;
  average: number | string;
  stars: Partial<Record<string, number>>;
  tags: FacetTag[];
};

export const isAutomatic = ({ source }: Pick<ReviewRow, 'source'>) => source === 'auto';
