import type { ProfileRef } from '@/data/format';
import { bySortOrder } from '@/data/format';
import type { PickedPlace } from '@/data/places/places';

export const CONDITIONS = ['new', 'like_new', 'good', 'fair', 'for_parts'] as const;
export type Condition = (typeof CONDITIONS)[number];

/** The choice of a brand that isn't listed: its name is typed. */
export const OTHER_BRAND_ID = -1;

export type ListingStatus = 'draft' | 'active' | 'reserved' | 'sold' | 'removed' | 'deleted';

export type ListingPhotoRow = {
  id: string;
  storage_path: string;
  sort_order: number;
  width: number | null;
  height: number | null;
};

export type MeetupPlaceRow = {
  id: string;
  provider: string;
  place_id: string | null;
  name: string;
  address: string | null;
  lat: number;
  lng: number;
  sort_order: number;
};

export type SellerProfile = ProfileRef & {
  id: string;
  created_at: string;
  phone_verified_at: string | null;
  profile_response_stats: {
    responded_count: number;
    median_response_seconds: number | null;
  } | null;
};

type TaxonomyNames = { name_es: string; name_en: string | null };

/** A listing with all that its page and the edit screen show. Only drafts lack what is nullable. */
export type ListingDetail = {
  id: string;
  seller_id: string;
  title: string | null;
  description: string;
  /** Whole pesos; 0 is free. */
  price_mxn: number | null;
  original_price_mxn: number | null;
  favorite_count: number;
  view_count: number;
  want_count: number;
  category_id: number | null;
  subcategory_id: number | null;
  item_type_id: number | null;
  brand_id: number | null;
  brand_other: string | null;
  condition: Condition | null;
  offers_in_person: boolean;
  offers_shipping: boolean;
  status: ListingStatus;
  city_id: number | null;
  draft_data: { draft_values?: unknown } | null;
  created_at: string;
  listing_photos: ListingPhotoRow[];
  listing_meetup_places: MeetupPlaceRow[];
  categories: TaxonomyNames | null;
  subcategories: (TaxonomyNames & { is_selectable: boolean }) | null;
  item_types: TaxonomyNames | null;
  brands: { name_es: string } | null;
  cities: { name: string; state_name: string } | null;
  profiles: SellerProfile | null;
};

export type CompleteListing = ListingDetail & {
  title: string;
  price_mxn: number;
  category_id: number;
  condition: Condition;
};

/** A listing as search and feeds answer it: flat, and always one that can be shown. */
export type ListingCardRow = {
  id: string;
  title: string;
  price_mxn: number;
  original_price_mxn: number | null;
  /** The cover first. */
  photo_paths: string[] | null;
  cover_photo_width: number | null;
  cover_photo_height: number | null;
  seller_id: string;
  seller_username: string;
  seller_display_name: string | null;
  seller_avatar_url: string | null;
  seller_rating_count: number;
  seller_positive_count: number;
  is_favorited: boolean;
  favorite_count: number;
  want_count: number;
  created_at: string;
  city_name: string | null;
  meetup_place_name: string | null;
  distance_m: number | null;
  /** Search only: how many listings match in all. */
  total_count?: number;
  /** Recommendations only: the request that brought the row. */
  recommendation_request_id?: string;
  /** Unwanted, or no longer for sale: the backend leaves it out from the next fetch on. */
  is_hidden?: boolean;
};

type CardParts = { title?: string | null; price_mxn?: number | null };

/** Whether there is enough to draw a card. */
export const hasCompleteListingCard = <Row extends CardParts>(
  row: Row,
): row is Row & { title: string; price_mxn: number } => row.title != null && row.price_mxn != null;

/** Whether there is enough for a page of its own. */
export const hasCompleteListing = (row: ListingDetail): row is CompleteListing =>
  hasCompleteListingCard(row) && row.category_id != null && row.condition != null;

export const toMeetupPlaceFormValues = (
  rows: readonly Omit<MeetupPlaceRow, 'id'>[],
): PickedPlace[] =>
  [...rows].sort(bySortOrder).map(({ provider, place_id, name, address, lat, lng }) => ({
    provider: provider === 'current' ? 'current' : 'google',
    placeId: place_id,
    name,
    address,
    lat,
    lng,
  }));
