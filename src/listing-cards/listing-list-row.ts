import { firstBySortOrder, type ProfileRef } from '@/data/format';

type ListRowPhoto = {
  storage_path: string;
  sort_order: number;
  width?: number | null;
  height?: number | null;
};

/**
 * A listing as table queries return it, for row cards and card grids. Each list selects what its
 * cards show; what it leaves out counts as empty.
 */
export type ListingListRow = {
  id: string;
  seller_id?: string;
  /** Missing in drafts, like the price. */
  title: string | null;
  price_mxn: number | null;
  original_price_mxn?: number | null;
  favorite_count?: number;
  status?: string | null;
  want_count?: number | null;
  listing_photos?: ListRowPhoto[] | null;
  cities?: { name: string } | null;
  meetup_place_name?: string | null;
  profiles?: ProfileRef | null;
  /** The viewer's own favorite, if there is one: nobody else's can be read. */
  listing_favorites?: { user_id: string }[] | null;
};

type NestedPlaces = { listing_meetup_places?: { name: string; sort_order: number }[] | null };

/** Replaces the nested meetup places by the name of the first. */
export function withMeetupPlaceName<Row extends NestedPlaces>({
  listing_meetup_places: places,
  ...row
}: Row) {
  return { ...row, meetup_place_name: firstBySortOrder(places)?.name ?? null };
}
