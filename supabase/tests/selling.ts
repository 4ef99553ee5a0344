import type { Person } from './market';

const INPUT = {
  title: 'Licuadora roja',
  description: 'Funciona bien',
  price_mxn: 500,
  original_price_mxn: null,
  category_id: 1,
  subcategory_id: 1,
  item_type_id: null,
  brand_id: null,
  brand_other: null,
  condition: 'good',
  offers_in_person: true,
  offers_shipping: false,
  city_id: 1,
};

export const PLACE = {
  provider: 'google',
  place_id: 'p1',
  name: 'Zócalo',
  address: null,
  lat: 17.06,
  lng: -96.72,
  sort_order: 0,
};

type Save = {
  input?: object;
  places?: object[];
  photos?: object[];
  activate?: boolean;
  saveId?: string;
};

export async function startDraft(seller: Person): Promise<string> {
  const [{ id }] = await seller.rows(
    `insert into listings (seller_id, status) values ($1, 'draft') returning id`,
    [seller.id],
  );
  return id;
}

export const photoOf = (seller: Person, listingId: string, sort_order = 0) => ({
  storage_path: `listing/${seller.id}/${listingId}/${crypto.randomUUID()}.jpg`,
  width: 800,
  height: 600,
  sort_order,
});

export const save = (
  seller: Person,
  listingId: string,
  {
    input = {},
    places = [PLACE],
    photos = [photoOf(seller, listingId)],
    activate = true,
    saveId,
  }: Save = {},
): Promise<string[]> =>
  seller.call('save_listing', {
    p_listing_id: listingId,
    p_input: { ...INPUT, ...input },
    p_places: JSON.stringify(places),
    p_photos: JSON.stringify(photos),
    p_activate: activate,
    p_save_id: saveId,
  });

export async function publish(seller: Person, changes?: Save): Promise<string> {
  const id = await startDraft(seller);
  await save(seller, id, changes);
  return id;
}
