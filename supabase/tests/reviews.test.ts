import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';
import { save } from './selling';

let market: Market;
let seller: Person;
let buyer: Person;

before(async () => {
  market = await openMarket();
  seller = await market.person('Ana');
  buyer = await market.person('Beto');
});
after(() => market.close());

const rate = (by: Person, saleId: string, rating = 4, more: Record<string, unknown> = {}) =>
  by.call('create_or_update_review', { p_sale_id: saleId, p_rating: rating, ...more });
const review = async (saleId: string, by: Person) =>
  (
    await market.sql('select * from listing_reviews where sale_id = $1 and reviewer_id = $2', [
      saleId,
      by.id,
    ])
  )[0];
/** Moves a stored time so that it lies this long back, to the millisecond of the clock. */
const ageTo = (table: string, column: string, id: string, hours: number, spareMs: number) =>
  market.sql(
    `update ${table} set ${column} = clock_timestamp() - $2 * interval '1 hour' + $3 * interval '1 ms' where id = $1`,
    [id, hours, spareMs],
  );
const SPARE = 60_000; // keeps a call inside its window while it runs

test('reviews stay hidden until both sides have rated', async () => {
  const { saleId, conversationId } = await market.sale(seller, buyer);
  const stranger = await market.person('Carla');
  const sees = async (who: { rows: Person['rows'] }) =>
    (await who.rows('select id from listing_reviews where sale_id = $1', [saleId])).length;
  const details = (who: { call: Person['call'] }) =>
    who.call('get_sale_review_detail', { p_sale_id: saleId });
  assert.deepEqual((await details(buyer)).reviews, []);

  await rate(buyer, saleId, 5, { p_body: ' Muy amable ', p_tag_ids: [1, 2] });
  assert.deepEqual(
    [await sees(buyer), await sees(seller), await sees(stranger), await sees(market.guest)],
    [1, 0, 0, 0],
  );
  assert.equal(await details(stranger), null);
  assert.equal((await details(seller)).reviews.length, 0);
  assert.deepEqual(
    await market.sql('select * from profile_review_stats where profile_id = $1', [seller.id]),
    [],
  );

  await rate(seller, saleId, 3);
  assert.deepEqual([await sees(buyer), await sees(seller), await sees(market.guest)], [2, 2, 2]);
  const shown = await details(market.guest);
  assert.deepEqual(
    shown.reviews.map((r: Record<string, unknown>) => [
      r.from_buyer,
      r.rating,
      r.body,
      r.listing_title,
      r.source,
    ]),
    [
      [true, 5, 'Muy amable', 'Licuadora', 'member'],
      [false, 3, null, 'Licuadora', 'member'],
    ],
  );
  const [stats] = await market.sql('select * from profile_review_stats where profile_id = $1', [
    seller.id,
  ]);
  assert.deepEqual(
    [stats.rating_count, Number(stats.rating_average), stats.positive_count],
    [1, 5, 1],
  );

  const written = await market.sql(
    `select sender_id from messages where conversation_id = $1 and kind = 'review' order by created_at`,
    [conversationId],
  );
  assert.deepEqual(
    written.map((m) => m.sender_id),
    [buyer.id, seller.id],
  );
  assert.deepEqual(
    (await market.news(seller))
      .filter((n) => n.type === 'review_received')
      .map((n) => [n.actor_id, n.sale_id, n.params.listingTitle]),
    [[buyer.id, saleId, 'Licuadora']],
  );
});

test('windows are open to their last moment and closed after it', async () => {
  const { saleId } = await market.sale(seller, buyer);
  await ageTo('listing_sales', 'sold_at', saleId, 720, -1);
  await refuses(rate(buyer, saleId), 'review_submission_window_expired');
  await ageTo('listing_sales', 'sold_at', saleId, 720, SPARE);
  await rate(buyer, saleId);

  // Once one side has rated, the other may follow until its automatic review exists.
  await ageTo('listing_sales', 'sold_at', saleId, 900, 0);
  await ageTo('listing_sales', 'review_window_started_at', saleId, 300, 0);
  await rate(seller, saleId);

  const { id } = await review(saleId, buyer);
  await ageTo('listing_reviews', 'created_at', id, 24, SPARE);
  await rate(buyer, saleId, 1);
  await ageTo('listing_reviews', 'created_at', id, 24, -1);
  await refuses(rate(buyer, saleId, 2), 'review_edit_window_expired');
  const edited = await review(saleId, buyer);
  assert.equal(edited.rating, 1);
  assert.ok(edited.updated_at > edited.created_at);

  for (const [name, by, column, error] of [
    ['reply_to_review', seller, 'replied_at', 'reply_edit_window_expired'],
    ['add_review_followup', buyer, 'followup_at', 'followup_edit_window_expired'],
  ] as const) {
    const post = (body: string) => by.call(name, { p_review_id: id, p_body: body });
    await post('Uno');
    await ageTo('listing_reviews', column, id, 24, SPARE);
    await post('Dos');
    await ageTo('listing_reviews', column, id, 24, -1);
    await refuses(post('Tres'), error);
  }
  const answered = await review(saleId, buyer);
  assert.deepEqual([answered.reply_body, answered.followup_body], ['Dos', 'Dos']);
  assert.ok(answered.reply_updated_at > answered.replied_at);
  assert.deepEqual(answered.updated_at, edited.updated_at);
});

test('a side that stays silent for a week gives five stars, and may still replace them', async () => {
  const { saleId } = await market.sale(seller, buyer);
  await rate(buyer, saleId, 2);
  const settle = () => market.sql('select private.settle_reviews()');

  await ageTo('listing_sales', 'review_window_started_at', saleId, 168, SPARE);
  await settle();
  assert.equal(await review(saleId, seller), undefined);

  await ageTo('listing_sales', 'review_window_started_at', saleId, 168, 0);
  const told = (await market.news(buyer)).length;
  await settle();
  await settle();
  const automatic = await review(saleId, seller);
  assert.deepEqual([automatic.rating, automatic.source, automatic.body], [5, 'auto', null]);
  assert.deepEqual(automatic.created_at, automatic.updated_at);
  assert.ok(automatic.revealed_at && (await review(saleId, buyer)).revealed_at);
  assert.equal((await market.news(buyer)).length, told);

  await rate(seller, saleId, 3);
  const own = await review(saleId, seller);
  assert.deepEqual([own.id, own.rating, own.source], [automatic.id, 3, 'member']);
  assert.equal((await market.news(buyer)).length, told + 1);
  await rate(seller, saleId, 4);
  assert.equal((await market.news(buyer)).length, told + 1);
});

test('photos and tags are replaced whole, and what does not fit is refused', async () => {
  const { saleId } = await market.sale(seller, buyer);
  const path = (owner = buyer.id) => `review/${owner}/${saleId}/${crypto.randomUUID()}.jpg`;
  const photos = (...paths: string[]) => ({
    p_photos: paths.map((storage_path, sort_order) => ({
      storage_path,
      width: 3,
      height: 4,
      sort_order,
    })),
  });
  const [first, second, third] = [path(), path(), path()];
  assert.deepEqual(await rate(buyer, saleId, 5, { ...photos(first, second), p_tag_ids: [1, 2] }), {
    removed_paths: [],
  });
  assert.deepEqual(await rate(buyer, saleId, 5, { ...photos(third, second), p_tag_ids: [2] }), {
    removed_paths: [first],
  });
  const { reviews } = await buyer.call('get_sale_review_detail', { p_sale_id: saleId });
  assert.deepEqual(
    reviews[0].photos.map((p: { storage_path: string }) => p.storage_path),
    [third, second],
  );
  assert.deepEqual(
    reviews[0].tags.map((t: { id: number }) => t.id),
    [2],
  );

  const stranger = await market.person('Dani');
  await refuses(rate(stranger, saleId), 'not_allowed');
  for (const [rating, more] of [
    [0, {}],
    [6, {}],
    [5, { p_body: 'x'.repeat(1001) }],
    [5, { p_tag_ids: [3] }], // describes buyers
    [5, { p_tag_ids: [99] }],
    [5, photos(path(seller.id))],
    [5, photos(first, first)],
    [5, photos(`review/${buyer.id}/${saleId}/../x.jpg`)],
    [5, photos(path(), path(), path(), path(), path(), path(), path())],
    [5, { p_photos: { storage_path: first } }],
  ] as const) {
    await refuses(rate(buyer, saleId, rating, more), 'invalid_input');
  }
});

test('what is sent again unchanged keeps its times', async () => {
  const { saleId } = await market.sale(seller, buyer);
  const photo = (sort_order: number) => ({
    storage_path: `review/${buyer.id}/${saleId}/${crypto.randomUUID()}.jpg`,
    sort_order,
  });
  const sent = { p_body: 'Bien ', p_tag_ids: [2, 1], p_photos: [photo(1), photo(0)] };
  await rate(buyer, saleId, 5, sent);
  await rate(seller, saleId);
  const { id } = await review(saleId, buyer);
  const answer = async (reply: string, followup: string) => {
    await seller.call('reply_to_review', { p_review_id: id, p_body: reply });
    await buyer.call('add_review_followup', { p_review_id: id, p_body: followup });
  };
  await answer('Gracias', 'Sigue bien');
  const first = await review(saleId, buyer);
  await answer(' Gracias', 'Sigue bien ');
  assert.deepEqual(await rate(buyer, saleId, 5, sent), { removed_paths: [] });
  assert.deepEqual(await review(saleId, buyer), first);

  for (const change of [{ p_tag_ids: [1] }, { p_body: null }, { p_photos: '[]' }]) {
    const { updated_at } = await review(saleId, buyer);
    await rate(buyer, saleId, 5, { ...sent, ...change });
    assert.ok((await review(saleId, buyer)).updated_at > updated_at);
    await rate(buyer, saleId, 5, sent);
  }
});

test('who may reply and follow up', async () => {
  const { saleId } = await market.sale(seller, buyer);
  await rate(buyer, saleId);
  const { id } = await review(saleId, buyer);
  const reply = (by: Person, body = 'Gracias') =>
    by.call('reply_to_review', { p_review_id: id, p_body: body });
  const follow = (by: Person, body = 'Sigue bien') =>
    by.call('add_review_followup', { p_review_id: id, p_body: body });
  const told = async (to: Person, type: string) =>
    (await market.news(to)).filter((n) => n.type === type && n.sale_id === saleId).length;

  await refuses(reply(seller), 'not_allowed'); // still hidden
  await follow(buyer);
  assert.equal(await told(seller, 'review_followup'), 0);
  await rate(seller, saleId);
  await refuses(reply(buyer), 'not_allowed');
  await refuses(follow(seller), 'not_allowed');
  await refuses(reply(seller, '  '), 'invalid_reply_body');
  await refuses(follow(buyer, 'x'.repeat(1001)), 'invalid_followup_body');
  await reply(seller);
  await reply(seller, 'Mil gracias');
  assert.equal(await told(buyer, 'review_replied'), 1);

  await market.sql('insert into private.suspensions (user_id) values ($1), ($2)', [
    seller.id,
    buyer.id,
  ]);
  await refuses(reply(seller), 'user_suspended');
  await refuses(follow(buyer), 'user_suspended');
  await rate(buyer, saleId, 1); // rating stays allowed
  await market.sql('delete from private.suspensions');
});

test('a profile lists and counts the reviews it received', async () => {
  const rated = await market.person('Elsa');
  const sold = await market.sale(rated, buyer);
  const bought = await market.sale(seller, rated);
  await rate(buyer, sold.saleId, 5, { p_body: 'Todo bien', p_tag_ids: [1, 2] });
  await rate(rated, sold.saleId);
  await rate(seller, bought.saleId, 2, {
    p_tag_ids: [1],
    p_photos: [
      {
        storage_path: `review/${seller.id}/${bought.saleId}/${crypto.randomUUID()}.jpg`,
        sort_order: 0,
      },
    ],
  });
  await rate(rated, bought.saleId);

  const facets = await market.guest.call('get_profile_review_facets', { p_profile_id: rated.id });
  assert.deepEqual(
    { ...facets, tags: facets.tags.map((t: Record<string, number>) => [t.id, t.count]) },
    {
      total: 2,
      positive: 1,
      negative: 1,
      with_photos: 1,
      with_text: 1,
      from_buyers: 1,
      from_sellers: 1,
      average: 3.5,
      stars: { 1: 0, 2: 1, 3: 0, 4: 0, 5: 1 },
      tags: [
        [1, 2],
        [2, 1],
      ],
    },
  );
  const ratings = async (more: Record<string, unknown>) =>
    (await market.guest.callRows('get_profile_reviews', { p_profile_id: rated.id, ...more })).map(
      (r) => r.rating,
    );
  for (const [more, expected] of [
    [{}, [2, 5]],
    [{ p_limit: 1, p_offset: 1 }, [5]],
    [{ p_filter: 'photos' }, [2]],
    [{ p_filter: 'positive' }, [5]],
    [{ p_filter: 'negative' }, [2]],
    [{ p_filter: 'text' }, [5]],
    [{ p_filter: 'from_buyers' }, [5]],
    [{ p_filter: 'from_sellers' }, [2]],
    [{ p_tag_id: 2 }, [5]],
  ] as const) {
    assert.deepEqual(await ratings(more), expected, JSON.stringify(more));
  }

  await market.sql(`update listings set status = 'removed' where id = $1`, [sold.listingId]);
  const [hidden] = await market.guest.callRows('get_profile_reviews', {
    p_profile_id: rated.id,
    p_filter: 'text',
  });
  assert.deepEqual([hidden.listing_title, hidden.listing_photo_path], ['', null]);
});

test('reviews are about what was sold, whatever the seller makes of the listing', async () => {
  const shop = await market.person('Tienda');
  const { listingId, saleId } = await market.sale(shop, buyer);
  for (const by of [buyer, shop]) await rate(by, saleId, 5);
  const seen = async () => {
    const { listing } = await market.guest.call('get_sale_review_detail', { p_sale_id: saleId });
    const of = { p_profile_id: shop.id };
    const [received] = await market.guest.callRows('get_profile_reviews', of);
    const activity = await market.guest.callRows('get_public_profile_activity', of);
    return [
      [listing.title, listing.photo_path],
      [received.listing_title, received.listing_photo_path],
      ...activity.map((event) => [event.listing_title, event.photo_path]),
    ];
  };
  const [cover] = await market.sql(
    'select storage_path as path from listing_photos where listing_id = $1',
    [listingId],
  );
  const sold = Array(5).fill(['Licuadora', cover.path]);
  assert.deepEqual(await seen(), sold);

  const given = await save(shop, listingId, { input: { title: 'Teléfono nuevo' } });
  assert.deepEqual(given, [cover.path]);
  assert.deepEqual(await seen(), sold);
  await market.store('listing-photos', cover.path);
  const files = { p_bucket: 'listing-photos', p_paths: given };
  assert.deepEqual(await market.server.call('svc_unreferenced_media', files), []);
  const own = await market.server.call('svc_account_media', { p_user_id: shop.id });
  assert.ok(own.some(({ path }: { path: string }) => path === cover.path));
});
