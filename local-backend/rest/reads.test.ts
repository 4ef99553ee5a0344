import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { startBackend, type RunningBackend } from '../start';
import { completeDeal, type Person, type Row } from '../test-deal';

let backend: RunningBackend;
let seller: Person;
let buyer: Person;
let conversationId: string;

before(async () => {
  backend = await startBackend();
  ({ seller, buyer, conversationId } = await completeDeal(backend));
});

after(() => backend.close());

const person = 'id, username, display_name, avatar_url';
const photos = 'listing_photos(storage_path, sort_order)';
const review =
  'listing_reviews(id, reviewer_id, reviewee_id, rating, body, created_at, updated_at, source)';
const buyerAndSeller = (table: string) =>
  `buyer:profiles!${table}_buyer_id_fkey(${person}), seller:profiles!${table}_seller_id_fkey(${person})`;

/** Every shape that the app reads, with an embedded value that proves the join. */
const reads: [table: string, columns: string, proof: (row: Row) => unknown][] = [
  [
    'profiles',
    'id, username, follower_count, cities(name, state_name), profile_interests(topic_id, sort_order, interest_topics(id, slug, name_es, name_en, icon))',
    (row) => row.cities?.name && row.profile_interests[0].interest_topics.slug,
  ],
  [
    'listings',
    'id, seller_id, title, description, price_mxn, original_price_mxn, favorite_count, view_count, want_count, category_id, subcategory_id, item_type_id, brand_id, brand_other, condition, offers_in_person, offers_shipping, status, city_id, draft_data, created_at, listing_photos(id, storage_path, sort_order, width, height), listing_meetup_places(id, provider, place_id, name, address, lat, lng, sort_order), categories(name_es, name_en), subcategories(name_es, name_en, is_selectable), item_types(name_es, name_en), brands(name_es), cities(name, state_name), profiles!listings_seller_id_fkey(id, username, display_name, avatar_url, created_at, phone_verified_at, profile_response_stats(responded_count, median_response_seconds))',
    (row) =>
      row.listing_photos[0].width === 3 &&
      row.listing_meetup_places[0].name === 'Centro' &&
      row.brands === null &&
      row.profiles.profile_response_stats.responded_count >= 0,
  ],
  [
    'listing_favorites',
    `created_at, listings!inner(id, status, listing_meetup_places(name, sort_order), ${photos}, cities(name), profiles!listings_seller_id_fkey(username, display_name, avatar_url))`,
    (row) => row.listings.profiles.username,
  ],
  [
    'listing_view_history',
    `viewed_at, listings!inner(id, ${photos}, cities(name), listing_favorites(user_id))`,
    (row) => row.listings.listing_favorites[0].user_id === buyer.id,
  ],
  ['saved_searches', '*, cities(name, state_name)', (row) => row.label && row.cities.name],
  [
    'conversations',
    `id, listing_id, last_message_at, listings(title, status, price_mxn, ${photos}), ${buyerAndSeller('conversations')}, messages(body, kind, sender_id, created_at), listing_handoffs(status, buyer_id, seller_id)`,
    (row) =>
      row.buyer.id === buyer.id &&
      row.seller.id === seller.id &&
      row.messages.length > 1 &&
      row.listing_handoffs[0].status === 'completed',
  ],
  [
    'messages',
    `id, conversation_id, kind, listing_offers(id, amount_mxn, status, created_by), shared_listing:listings!messages_shared_listing_id_fkey(id, title, ${photos}), listing_review:listing_reviews!messages_review_id_fkey(id, sale_id, rating, revealed_at, source)`,
    (row) => row.listing_offers !== undefined && row.shared_listing === null,
  ],
  [
    'listing_offers',
    `id, amount_mxn, buyer:profiles!listing_offers_buyer_id_fkey(${person})`,
    (row) => row.buyer.id === buyer.id,
  ],
  [
    'listing_handoffs',
    `id, status, offer:listing_offers!listing_handoffs_offer_id_fkey(amount_mxn), listing:listings!listing_handoffs_listing_id_fkey(id, title, ${photos}), ${buyerAndSeller('listing_handoffs')}`,
    (row) => row.offer.amount_mxn === 90 && row.listing.listing_photos.length === 1,
  ],
  [
    'listing_sales',
    `id, sold_at, offer:listing_offers!listing_sales_offer_id_fkey(amount_mxn), listings(title), ${buyerAndSeller('listing_sales')}, ${review}`,
    (row) => row.listings.title && row.listing_reviews.length === 2,
  ],
  [
    'listing_reviews',
    `id, rating, sale:listing_sales!listing_reviews_sale_id_fkey(buyer_id), listings(title), reviewee:profiles!listing_reviews_reviewee_id_fkey(${person}), listing_review_photos(id, storage_path, width, height, sort_order), listing_review_tags(review_tags(id, slug, name_es, name_en, sort_order))`,
    (row) => row.sale.buyer_id === buyer.id && row.listing_review_photos.length === 1,
  ],
  [
    'notifications',
    `id, type, params, actor:profiles!notifications_actor_id_fkey(${person}), listings(id, ${photos})`,
    (row) => row.actor.id === seller.id,
  ],
];

test('every embedded read of the app', async (t) => {
  for (const [table, columns, proof] of reads) {
    await t.test(table, async () => {
      const { data, error } = await buyer.app.from(table).select(columns);
      assert.equal(error, null);
      assert(data!.some(proof), JSON.stringify(data, null, 1));
    });
  }
});

test('filters, order and limits of embedded tables', async () => {
  const { app } = buyer;
  const sold = () =>
    app.from('listing_favorites').select('created_at, listings!inner(id)', { count: 'exact' });
  assert.equal((await sold().in('listings.status', ['active', 'sold'])).count, 1);
  assert.equal((await sold().eq('listings.status', 'active')).count, 0);

  const chats = await app
    .from('conversations')
    .select('id, messages(created_at)')
    .order('created_at', { referencedTable: 'messages', ascending: false })
    .limit(1, { referencedTable: 'messages' });
  const newest = await app
    .from('messages')
    .select('created_at')
    .eq('conversation_id', conversationId)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(1)
    .single();
  assert.deepEqual(chats.data?.[0]?.messages, [newest.data]);
});

test('a page that starts after the last row seen', async () => {
  const page = () =>
    buyer.app
      .from('listings')
      .select('id, created_at')
      .in('status', ['active', 'sold'])
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(1);
  const [first] = (await page()).data!;
  const { created_at: time, id } = first!;
  const next = await page().or(`created_at.lt.${time},and(created_at.eq.${time},id.lt.${id})`);
  assert.equal(next.error, null);
  assert.notEqual(next.data?.[0]?.id, id);
  assert.equal(next.data?.length, 1);
});

test('counts without rows', async () => {
  const head = { count: 'exact', head: true } as const;
  const { count, data } = await buyer.app.from('cities').select('id', head).gt('population', 1e6);
  assert(count! > 3 && count! < 30);
  assert.equal(data, null);
  const page = await buyer.app.from('cities').select('id', { count: 'exact' }).range(5, 9);
  assert.equal(page.data?.length, 5);
  assert(page.count! > 1000);
});
