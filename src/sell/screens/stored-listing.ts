import { publicPhotoUrl } from '@/data/backend';
import { normalizeSortOrder } from '@/data/format';
import { parseListingDraftValues, type ListingFormValues } from '@/data/listings/form';
import {
  OTHER_BRAND_ID,
  toMeetupPlaceFormValues,
  type ListingDetail,
} from '@/data/listings/listing';
import type { LocalImage } from '@/data/media/local-image';

export const listingToFormValues = (listing: ListingDetail): ListingFormValues => ({
  title: listing.title ?? '',
  description: listing.description,
  price_mode: listing.price_mxn === 0 ? 'free' : 'sale',
  price: String(listing.price_mxn || ''),
  original_price: String(listing.original_price_mxn || ''),
  category_id: listing.category_id ?? undefined,
  subcategory_id: listing.subcategory_id ?? undefined,
  item_type_id: listing.item_type_id ?? undefined,
  item_type_required: listing.subcategories?.is_selectable === false,
  brand_id: listing.brand_other ? OTHER_BRAND_ID : (listing.brand_id ?? undefined),
  brand_other: listing.brand_other ?? undefined,
  condition: listing.condition ?? undefined,
  offers_in_person: listing.offers_in_person,
  offers_shipping: listing.offers_shipping,
  city_id: listing.city_id ?? undefined,
  meetup_places: toMeetupPlaceFormValues(listing.listing_meetup_places),
});

/** A draft has kept the form as it stood, with what no column would take. */
export const valuesToEdit = (listing: ListingDetail) =>
  (listing.status === 'draft' && parseListingDraftValues(listing.draft_data?.draft_values)) ||
  listingToFormValues(listing);

export const photosToEdit = (listing: ListingDetail): LocalImage[] =>
  normalizeSortOrder(listing.listing_photos).map(({ id, storage_path, width, height }) => ({
    uri: publicPhotoUrl(storage_path),
    width: width ?? 0,
    height: height ?? 0,
    remoteId: id,
    storagePath: storage_path,
  }));

/** Without their paths they are stored again, so that each listing has files of its own. */
export const photosToCopy = (listing: ListingDetail): LocalImage[] =>
  photosToEdit(listing).map(({ uri, width, height }) => ({ uri, width, height }));
