import { randomUUID } from 'node:crypto';

import { PASSWORD } from './people';

export type Backend = { url: string; anonKey: string; serviceRoleKey: string };

export type Place = { lat: number; lng: number };

export type Offer = {
  title: string;
  priceMxn?: number;
  originalPriceMxn?: number;
  /** Size of the cover in pixels. */
  cover?: [width: number, height: number];
  place?: Place;
};

export type Listing = Offer & { id: string; sellerId: string; coverPath: string };

/** What the backend lets one person publish at a time. */
const LISTINGS_PER_SELLER = 10;

/** Speaks to the backend with a person's token, or with one of its keys. */
const caller =
  ({ url, anonKey }: Backend, token: string) =>
  async <Answer>(method: string, path: string, body?: object): Promise<Answer> => {
    const response = await fetch(url + path, {
      method,
      headers: {
        apikey: anonKey,
        authorization: `Bearer ${token}`,
        'content-type': 'application/json',
      },
      body: body && JSON.stringify(body),
    });
    const text = await response.text();
    if (!response.ok) throw new Error(`${method} ${path}: ${text}`);
    return JSON.parse(text || 'null') as Answer;
  };

/** A further device of somebody, without the app. */
export async function openDevice(backend: Backend, person: { email: string; password: string }) {
  const guest = caller(backend, backend.anonKey);
  const { token } = await guest<{ token: string }>('POST', '/captcha/token');
  const session = await guest<{ access_token: string; user: { id: string } }>(
    'POST',
    '/auth/v1/token?grant_type=password',
    { ...person, gotrue_meta_security: { captcha_token: token } },
  );
  const call = caller(backend, session.access_token);
  const userId = session.user.id;
  return {
    userId,
    call,
    favorite: (listingId: string) =>
      call('POST', '/rest/v1/listing_favorites', { user_id: userId, listing_id: listingId }),
    unfavorite: (listingId: string) =>
      call('DELETE', `/rest/v1/listing_favorites?user_id=eq.${userId}&listing_id=eq.${listingId}`),
    view: (listingId: string) =>
      call('POST', '/rest/v1/rpc/record_listing_view', { p_listing_id: listingId }),
    favoriteIds: async () =>
      (
        await call<{ listing_id: string }[]>('GET', '/rest/v1/listing_favorites?select=listing_id')
      ).map((row) => row.listing_id),
  };
}

export type Device = Awaited<ReturnType<typeof openDevice>>;

async function newSeller(backend: Backend) {
  const account = { email: `${randomUUID()}@example.com`, password: PASSWORD };
  const admin = caller(backend, backend.serviceRoleKey);
  await admin('POST', '/auth/v1/admin/users', { ...account, email_confirm: true });
  return openDevice(backend, account);
}

async function readCatalogue(backend: Backend) {
  const guest = caller(backend, backend.anonKey);
  const [subcategory] = await guest<{ id: number; category_id: number }[]>(
    'GET',
    '/rest/v1/subcategories?select=id,category_id&is_selectable=eq.true&order=id&limit=1',
  );
  const [city] = await guest<{ id: number }[]>(
    'GET',
    '/rest/v1/cities?select=id&order=population.desc.nullslast&limit=1',
  );
  return {
    category_id: subcategory!.category_id,
    subcategory_id: subcategory!.id,
    city_id: city!.id,
  };
}

async function publish({ userId, call }: Device, catalogue: object, offer: Offer) {
  const { title, priceMxn = 250, cover = [600, 600], place = { lat: 19.43, lng: -99.13 } } = offer;
  await call('POST', '/rest/v1/listings', { seller_id: userId, status: 'draft' });
  const [draft] = await call<{ id: string }[]>(
    'GET',
    `/rest/v1/listings?select=id&seller_id=eq.${userId}&status=eq.draft`,
  );
  const { id } = draft!;
  const coverPath = `listing/${userId}/${id}/${randomUUID()}.jpg`;
  await call('POST', '/rest/v1/rpc/save_listing', {
    p_listing_id: id,
    p_input: {
      ...catalogue,
      title,
      price_mxn: priceMxn,
      original_price_mxn: offer.originalPriceMxn,
      condition: 'good',
      offers_in_person: true,
    },
    p_places: [{ provider: 'current', name: 'Plaza central', ...place, sort_order: 0 }],
    p_photos: [{ storage_path: coverPath, width: cover[0], height: cover[1], sort_order: 0 }],
    p_activate: true,
  });
  return { ...offer, id, sellerId: userId, coverPath };
}

/** New sellers publish these, ten each and in this order. The covers are named but not stored. */
export async function publishListings(backend: Backend, offers: Offer[]): Promise<Listing[]> {
  const catalogue = await readCatalogue(backend);
  const listings: Listing[] = [];
  for (let start = 0; start < offers.length; start += LISTINGS_PER_SELLER) {
    const seller = await newSeller(backend);
    for (const offer of offers.slice(start, start + LISTINGS_PER_SELLER)) {
      listings.push(await publish(seller, catalogue, offer));
    }
  }
  return listings;
}

/** Offers named "Cosa 1", "Cosa 2" and so on, each a little farther north of the place. */
export const numberedOffers = (count: number, place?: Place): Offer[] =>
  Array.from({ length: count }, (_, index) => ({
    title: `Cosa ${index + 1}`,
    place: place && { lat: place.lat + index * 0.00001, lng: place.lng },
  }));

/** Somebody whom the journey knows publishes one listing. */
export const publishAs = async (backend: Backend, seller: Device, offer: Offer) =>
  publish(seller, await readCatalogue(backend), offer);
