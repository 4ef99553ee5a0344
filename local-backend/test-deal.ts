import assert from 'node:assert/strict';

import type { Backend } from './http';
import { createPerson } from './test-app';

export type Person = Awaited<ReturnType<typeof createPerson>>;
export type Row = any;

export async function call(person: Person, name: string, values: object = {}): Promise<Row> {
  const { data, error } = await person.app.rpc(name, values);
  assert.equal(error, null);
  return data;
}

async function first(person: Person, table: string, columns: string): Promise<Row> {
  const { data, error } = await person.app.from(table).select(columns).limit(1).single();
  assert.equal(error, null);
  return data;
}

const photo = (kind: string, owner: Person, id: string) => ({
  storage_path: `${kind}/${owner.id}/${id}/${crypto.randomUUID()}.jpg`,
  width: 3,
  height: 4,
  sort_order: 0,
});

export async function publishListing(owner: Person): Promise<string> {
  const draft = { seller_id: owner.id, status: 'draft' };
  const { data, error } = await owner.app.from('listings').insert(draft).select('id').single();
  assert.equal(error, null);
  const subcategory = await first(
    owner,
    'subcategories',
    'id, category_id, item_types!inner(id), brands!inner(id)',
  );
  const city = await first(owner, 'cities', 'id');
  await call(owner, 'save_listing', {
    p_listing_id: data!.id,
    p_input: {
      title: 'Silla de madera',
      description: '',
      price_mxn: 100,
      category_id: subcategory.category_id,
      subcategory_id: subcategory.id,
      item_type_id: subcategory.item_types[0].id,
      brand_id: subcategory.brands[0].id,
      condition: 'good',
      offers_in_person: true,
      offers_shipping: false,
      city_id: city.id,
    },
    p_places: [{ provider: 'current', name: 'Centro', lat: 19.4, lng: -99.1, sort_order: 0 }],
    p_photos: [photo('listing', owner, data!.id)],
    p_activate: true,
  });
  return data!.id;
}

export async function createModerator(backend: Backend) {
  const person = await createPerson(backend);
  await backend.db.query('insert into private.moderators values ($1)', [person.id]);
  return person;
}

/** A seller and a buyer after a whole deal, so that every table of the app has rows. */
export async function completeDeal(backend: Backend) {
  const seller = await createPerson(backend);
  const buyer = await createPerson(backend);
  const listingId = await publishListing(seller);
  const otherListingId = await publishListing(seller);
  const offer = { p_listing_id: listingId, p_amount_mxn: 90 };
  const conversationId: string = await call(buyer, 'make_offer', offer);
  const { id: offerId } = await first(seller, 'listing_offers', 'id');
  await call(seller, 'respond_to_offer', { p_offer_id: offerId, p_accept: true });
  const { id: handoffId } = await first(seller, 'listing_handoffs', 'id');
  await call(seller, 'mark_handoff_delivered', { p_handoff_id: handoffId });
  const saleId = await call(buyer, 'confirm_handoff_received', { p_handoff_id: handoffId });
  const { id: tagId } = await first(buyer, 'review_tags', 'id');
  for (const person of [buyer, seller]) {
    await call(person, 'create_or_update_review', {
      p_sale_id: saleId,
      p_rating: 5,
      p_photos: [photo('review', person, saleId)],
      p_tag_ids: [tagId],
    });
  }
  const { id: cityId } = await first(buyer, 'cities', 'id');
  const { id: topicId } = await first(buyer, 'interest_topics', 'id');
  await call(buyer, 'record_listing_view', { p_listing_id: listingId });
  await call(buyer, 'replace_profile_interests', { p_topic_ids: [topicId] });
  const search = { user_id: buyer.id, label: 'Sillas', notify: true, city_id: cityId };
  const writes = [
    buyer.app.from('listing_favorites').insert({ user_id: buyer.id, listing_id: listingId }),
    buyer.app.from('saved_searches').insert(search),
    buyer.app.from('profiles').update({ city_id: cityId }).eq('id', buyer.id),
    seller.app.from('user_follows').insert({ follower_id: seller.id, following_id: buyer.id }),
  ];
  for (const write of writes) assert.equal((await write).error, null);
  return { seller, buyer, listingId, otherListingId, conversationId, saleId };
}
