import type { PGlite } from '@electric-sql/pglite';
import { randomUUID } from 'node:crypto';

import knownPlaces from '../../supabase/functions/google-places/known-places.json';
import type { DemoListing } from './people';
import { planAlbum } from './pictures/album';
import { Chance } from './pictures/random';
import type { Studio } from './studio';
import type { Actor, Row } from './world';

type Kind = { category_id: number; subcategory_id: number; item_type_id: number | null };

/** Finds ids by the slugs that the listings use. */
export async function openTaxonomy(db: PGlite) {
  const { rows: kinds } = await db.query<Kind & { path: string }>(`
    select concat_ws('/', c.slug, s.slug, t.slug) as path, c.id as category_id, s.id as subcategory_id, t.id as item_type_id
    from public.categories as c
    join public.subcategories as s on s.category_id = c.id
    left join public.item_types as t on t.subcategory_id = s.id
    union all
    select concat_ws('/', c.slug, s.slug), c.id, s.id, null
    from public.categories as c
    join public.subcategories as s on s.category_id = c.id
    where s.is_selectable`);
  const { rows: brands } = await db.query<{ path: string; id: number }>(
    `select concat_ws(' ', subcategory_id, slug) as path, id from public.brands`,
  );
  const kindOf = new Map(kinds.map(({ path, ...kind }) => [path, kind]));
  const brandOf = new Map(brands.map(({ path, id }) => [path, id]));
  return ({ kind, brand, title }: DemoListing) => {
    const found = kindOf.get(kind.join('/'));
    const brandId = brand ? brandOf.get(`${found?.subcategory_id} ${brand}`) : null;
    if (!found || brandId === undefined) throw new Error(`${title}: no ${kind.join('/')} ${brand}`);
    return { ...found, brand_id: brandId };
  };
}

const isSmall = (kind: string[]) =>
  !['muebles', 'vehiculos', 'servicios', 'alimentos-bebidas', 'ciclismo'].includes(kind[0]!) &&
  !(kind[0] === 'electrodomesticos' && kind[1] !== 'pequenos');

export function placesNamed(names: string[], city: string): Row[] {
  return names.map((name, sort_order) => {
    const named = knownPlaces.filter((each) => each.name === name);
    const place =
      named.find(({ address }) => address.includes(city.split(' ').at(-1)!)) ?? named[0];
    if (!place) throw new Error(`No place is called ${name}`);
    const { id, address, lat, lng } = place;
    return { provider: 'google', place_id: id, name, address, lat, lng, sort_order };
  });
}

type Publication = {
  seller: Actor;
  username: string;
  cityId: number;
  places: Row[];
  listing: DemoListing;
  studio: Studio;
  kind: Row;
};

export async function publish({
  seller,
  username,
  cityId,
  places,
  listing,
  studio,
  kind,
}: Publication) {
  const [row] = await seller.rows(
    `insert into public.listings (seller_id, status) values ($1, 'draft') returning id`,
    [seller.id],
  );
  const id = row!.id as string;
  const photos = planAlbum(username, listing.kind, listing.picture, listing.title).map(
    ({ width, height, take }, sort_order) => {
      const storage_path = `listing/${seller.id}/${id}/${randomUUID()}.jpg`;
      studio.order('listing-photos', storage_path, take);
      return { storage_path, width, height, sort_order };
    },
  );
  const chance = new Chance(`${listing.title} delivery`);
  await seller.call('save_listing', {
    p_listing_id: id,
    p_input: {
      ...kind,
      title: listing.title,
      description: listing.description,
      price_mxn: listing.priceMxn,
      original_price_mxn: listing.originalPriceMxn,
      brand_other: null,
      condition: listing.condition,
      offers_in_person: true,
      offers_shipping: isSmall(listing.kind) && chance.happens(0.45),
      city_id: cityId,
    },
    p_places: JSON.stringify(chance.some(places, chance.whole(1, places.length))),
    p_photos: JSON.stringify(photos),
    p_activate: true,
  });
  return id;
}
