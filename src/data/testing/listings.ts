import {
  LISTING_FORM_DEFAULTS,
  toListingInput,
  toMeetupPlaceInputs,
  type ListingFormValues,
} from '@/data/listings/form';

import { sql } from './local-backend';

type Listings = { count?: number; title?: string; status?: string };

/** Listings without photos, straight into the database: all made in one instant, the first at $1. */
export async function addListings(
  sellerId: string,
  { count = 1, title = 'Silla', status = 'active' }: Listings = {},
): Promise<string[]> {
  const rows = await sql<{ id: string }>(
    `insert into listings (seller_id, title, search_text, status, price_mxn, category_id, condition,
       city_id, lat, lng, created_at)
     select $1, $2, private.search_words($2), $3, price, (select min(id) from categories), 'good',
       city.id, city.lat, city.lng, now()
     from generate_series(1, $4::int) as price, (select * from cities order by id limit 1) as city
     returning id`,
    sellerId,
    title,
    status,
    count,
  );
  return rows.map(({ id }) => id);
}

/** The paths of the files in storage that have this in their path, such as a person's id. */
export async function storedFiles(partOfPath: string): Promise<string[]> {
  const rows = await sql<{ name: string }>(
    'select name from storage.objects where strpos(name, $1) > 0 order by name',
    partOfPath,
  );
  return rows.map(({ name }) => name);
}

/** What the database holds of a seller's listings, with the paths of their photos in order. */
export const listingsOf = (sellerId: string) =>
  sql<{ id: string; title: string | null; status: string; paths: string[] }>(
    `select id, title, status, array(
       select storage_path from listing_photos where listing_id = listings.id order by sort_order
     ) as paths
     from listings where seller_id = $1`,
    sellerId,
  );

/** What a form that is filled in well sends. */
export async function completeListing() {
  const [chosen] = await sql<{ category_id: number; subcategory_id: number; city_id: number }>(
    `select category_id, id as subcategory_id, (select min(id) from cities) as city_id
     from subcategories where is_selectable limit 1`,
  );
  const values: ListingFormValues = {
    ...LISTING_FORM_DEFAULTS,
    ...chosen,
    title: 'Silla',
    price: '500',
    condition: 'good',
    meetup_places: [
      { provider: 'google', placeId: 'p', name: 'Metro', address: null, lat: 19.4, lng: -99.1 },
    ],
  };
  return { input: toListingInput(values), meetupPlaces: toMeetupPlaceInputs(values) };
}
