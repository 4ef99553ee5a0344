import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';
import { photoOf, PLACE, publish, save, startDraft } from './selling';

let market: Market;
let seller: Person;
let stranger: Person;

before(async () => {
  market = await openMarket();
  await market.db.exec(`
    insert into subcategories (id, category_id, slug, name_es, is_selectable, sort_order) values (2, 1, 'muebles', 'Muebles', false, 2);
    insert into item_types (id, subcategory_id, slug, name_es, sort_order) values (1, 2, 'sillas', 'Sillas', 1);
    insert into brands (id, subcategory_id, slug, name_es, sort_order) values (1, 1, 'oster', 'Oster', 1);
  `);
  seller = await market.person('Ana');
  stranger = await market.person('Carla');
});
after(() => market.close());

const row = async (id: string) =>
  (await market.sql('select * from listings where id = $1', [id]))[0];
const suspend = (person: Person) =>
  market.sql('insert into private.suspensions (user_id) values ($1)', [person.id]);
const bump = (by: Person, id: string) => by.call('bump_listing', { p_listing_id: id });

test('publishing takes only complete listings, and a refused one can be kept as a draft', async () => {
  const id = await startDraft(seller);
  const refused: [string, Parameters<typeof save>[2]][] = [
    ['blank title', { input: { title: '  ' } }],
    ['long title', { input: { title: 'x'.repeat(81) } }],
    ['no price', { input: { price_mxn: null } }],
    ['original price not above the price', { input: { original_price_mxn: 500 } }],
    ['no subcategory', { input: { subcategory_id: null } }],
    ['subcategory without its item type', { input: { subcategory_id: 2 } }],
    ['item type of another subcategory', { input: { item_type_id: 1 } }],
    [
      'brand of another subcategory',
      { input: { subcategory_id: 2, item_type_id: 1, brand_id: 1 } },
    ],
    ['no city', { input: { city_id: null } }],
    ['no way to deliver', { input: { offers_in_person: false } }],
    ['in person without a place', { places: [] }],
    ['a price in words', { input: { price_mxn: 'mucho' } }],
    ['a price above the ceiling', { input: { price_mxn: 10_000_001 } }],
    ['an unknown city', { input: { city_id: 99 } }],
    ['a place off the map', { places: [{ ...PLACE, lat: 91 }] }],
    ['no photo', { photos: [] }],
    ['seven photos', { photos: Array.from({ length: 7 }, (_, i) => photoOf(seller, id, i)) }],
    ['a photo of somebody else', { photos: [photoOf(stranger, id)] }],
    [
      'a path that climbs out',
      { photos: [{ storage_path: `listing/${seller.id}/${id}/../x.jpg`, sort_order: 0 }] },
    ],
  ];
  for (const [name, changes] of refused) {
    await assert.rejects(save(seller, id, changes), { message: 'invalid_input' }, name);
  }

  const input = { title: null, subcategory_id: 2, price_mxn: null, draft_values: { title: ' ' } };
  const places = [{ ...PLACE, name: 'x'.repeat(200) }];
  await save(seller, id, { input, places, photos: [], activate: false });
  const draft = await row(id);
  assert.deepEqual([draft.status, draft.draft_data], ['draft', { draft_values: { title: ' ' } }]);

  await save(seller, id, { input: { title: ' Silla  Ñandú ', brand_other: ' Acme ' } });
  const listing = await row(id);
  assert.deepEqual(
    [listing.status, listing.title, listing.brand_other, listing.draft_data, listing.lat],
    ['active', 'Silla  Ñandú', 'Acme', null, PLACE.lat],
  );
  assert.equal(
    listing.search_text,
    ' silla nandu sillanandu \n funciona bien acme  hogar home cocina \n',
  );
  assert.ok(listing.created_at > draft.created_at);

  // A second device that still shows the draft.
  for (const activate of [false, true]) {
    const late = save(seller, id, { input: { ...input, price_mxn: 0 }, places, activate });
    await refuses(late, 'listing_is_not_draft');
  }
  assert.deepEqual(await row(id), listing);
});

test('a save replaces photos and places and tells which files are free', async () => {
  const [id, kept, dropped] = [await startDraft(seller), 0, 1];
  const photos = [photoOf(seller, id, 0), photoOf(seller, id, 1)];
  assert.deepEqual(await save(seller, id, { photos }), []);
  const again = () => save(seller, id, { photos: [photos[kept]!], places: [PLACE, PLACE] });
  assert.deepEqual(await again(), [photos[dropped]!.storage_path]);
  assert.deepEqual(await again(), []);
  const [counts] = await stranger.rows(
    `select (select count(*)::int from listing_photos where listing_id = $1) as photos,
            (select count(*)::int from listing_meetup_places where listing_id = $1) as places`,
    [id],
  );
  assert.deepEqual(counts, { photos: 1, places: 2 });
});

test('a save that arrives twice counts once', async () => {
  const id = await startDraft(seller);
  const saveId = crypto.randomUUID();
  await save(seller, id, { saveId });
  await save(seller, id, { saveId, input: { title: 'Otra vez' } });
  assert.equal((await row(id)).title, 'Licuadora roja');
  await save(seller, id, { input: { title: 'De nuevo' } });
  assert.equal((await row(id)).title, 'De nuevo');
});

test('only what the form sent is refused as invalid', async () => {
  const fan = await market.person('Fede');
  await fan.insert('user_follows', { follower_id: fan.id, following_id: seller.id });
  await market.sql(
    `alter table notifications add constraint broken check (type <> 'listing_published') not valid`,
  );
  await refuses(publish(seller), /"broken"/);
  await market.sql('alter table notifications drop constraint broken');
});

test('nobody changes a listing of somebody else, nor its figures', async () => {
  const id = await publish(seller);
  await refuses(save(stranger, id), 'not_allowed');
  await refuses(bump(stranger, id), 'not_allowed');
  await refuses(
    stranger.rows(`update listings set status = 'deleted' where id = $1`, [id]),
    /row-level security/,
  );
  await refuses(
    seller.rows(`update listings set status = 'sold' where id = $1`, [id]),
    /row-level security/,
  );
  await refuses(seller.rows('update listings set view_count = 99'), /permission denied/);
  await refuses(
    stranger.insert('listings', { seller_id: seller.id, status: 'draft' }),
    'not_allowed',
  );
  await refuses(
    stranger.insert('listings', { seller_id: stranger.id, status: 'removed' }),
    /row-level security/,
  );
  await stranger.call('delete_unpublished_listing', { p_listing_id: id });
  await seller.call('delete_unpublished_listing', { p_listing_id: id });
  assert.equal((await row(id)).status, 'active');

  await seller.rows(`update listings set status = 'deleted' where id = $1`, [id]);
  await refuses(save(seller, id), 'wrong_state');
});

test('who sees a listing in each status', async () => {
  const moderator = await market.person('Mona', { moderates: true });
  const shady = await market.person('Saul');
  const expected = {
    // guest, stranger, seller, moderator
    draft: [0, 0, 1, 0],
    active: [1, 1, 1, 1],
    reserved: [1, 1, 1, 1],
    sold: [1, 1, 1, 1],
    removed: [0, 0, 1, 1],
    deleted: [0, 0, 1, 1],
  };
  const id = await publish(shady);
  const seen = () =>
    Promise.all(
      [market.guest, stranger, shady, moderator].map(async (who) => {
        const [{ listings, photos, places }] = await who.rows(
          `select (select count(*)::int from listings where id = $1) as listings,
                  (select count(*)::int from listing_photos where listing_id = $1) as photos,
                  (select count(*)::int from listing_meetup_places where listing_id = $1) as places`,
          [id],
        );
        assert.deepEqual([photos, places], [listings, listings]);
        return listings;
      }),
    );
  for (const [status, people] of Object.entries(expected)) {
    await market.sql('update listings set status = $2 where id = $1', [id, status]);
    assert.deepEqual(await seen(), people, status);
  }
  await market.sql(`update listings set status = 'active' where id = $1`, [id]);
  await suspend(shady);
  assert.deepEqual(await seen(), [0, 0, 1, 1]);
});

test('a hidden listing is hidden everywhere', async () => {
  const [shady, buyer] = [await market.person('Sara'), await market.person('Bety')];
  const { listingId, saleId } = await market.sale(shady, buyer);
  for (const by of [shady, buyer]) {
    await by.call('create_or_update_review', { p_sale_id: saleId, p_rating: 5 });
  }
  const { guest } = market;
  const places: Record<string, () => Promise<{ id?: string; listing_id?: string }[]>> = {
    'its page': () => guest.rows('select id from listings'),
    'the home feed': () =>
      guest.callRows('recommend_home_listings', {
        p_session_id: 's',
        p_request_id: crypto.randomUUID(),
        p_limit: 100,
      }),
    'the search': () => guest.callRows('search_listings', { p_limit: 100 }),
    'a review': async () => [
      (await guest.call('get_sale_review_detail', { p_sale_id: saleId })).listing ?? {},
    ],
    "the seller's activity": () =>
      guest.callRows('get_public_profile_activity', { p_profile_id: shady.id }),
  };
  const expectIn = async (expected: string[], why: string) => {
    const found: string[] = [];
    for (const [place, read] of Object.entries(places)) {
      const isThere = (await read()).some((row) => (row.listing_id ?? row.id) === listingId);
      if (isThere) found.push(place);
    }
    assert.deepEqual(found, expected, why);
  };
  const setStatus = (status: string) =>
    market.sql('update listings set status = $2 where id = $1', [listingId, status]);
  for (const status of ['draft', 'removed', 'deleted']) {
    await setStatus(status);
    await expectIn([], status);
  }
  await setStatus('active');
  await expectIn(Object.keys(places), 'active');
  await suspend(shady);
  await expectIn([], 'suspended seller');
});

test('limits of drafts, publications and bumps, and what suspended people may not do', async () => {
  const busy = await market.person('Berta');
  const ids: string[] = [];
  for (let i = 0; i < 20; i++) {
    ids.push(await startDraft(busy));
    await save(busy, ids[i]!, { activate: false });
  }
  await refuses(startDraft(busy), 'too_many_drafts');
  const again = busy.insert('listings', { id: ids[0], seller_id: busy.id, status: 'draft' });
  await assert.rejects(again, { code: '23505' });
  for (const id of ids.slice(0, 10)) await save(busy, id);
  await refuses(save(busy, ids[10]!), 'rate_limit_listings');
  await save(busy, ids[10]!, { activate: false });
  await save(busy, ids[0]!, { input: { price_mxn: 900 } });

  await refuses(bump(busy, ids[10]!), 'wrong_state');
  for (const id of ids.slice(0, 5)) await bump(busy, id);
  await refuses(bump(busy, ids[0]!), 'bump_too_soon');
  await refuses(bump(busy, ids[5]!), 'rate_limit_bumps_day');

  const eager = await market.person('Eva');
  await market.sql(
    `insert into private.usage_log (user_id, kind) select $1, 'draft' from generate_series(1, 499)`,
    [eager.id],
  );
  await startDraft(eager);
  await refuses(startDraft(eager), 'rate_limit_listings');

  await suspend(busy);
  await refuses(startDraft(busy), 'user_suspended');
  await refuses(save(busy, ids[11]!), 'user_suspended');
  await refuses(bump(busy, ids[5]!), 'user_suspended');
  await save(busy, ids[11]!, { activate: false });
  await save(busy, ids[0]!);
});

test('odd numbers of one person break no search or publication of another', async () => {
  const [vandal, shop] = [await market.person('Vándalo'), await market.person('Bazar')];
  const search = { user_id: vandal.id, label: 'x', notify: true, lat: 5e-324, lng: 5e-324 };
  await refuses(vandal.insert('saved_searches', { ...search, radius_km: 2e9 }), /radius_km_check/);
  await vandal.insert('saved_searches', { ...search, radius_km: 10 });
  const odd = await publish(vandal, { places: [{ ...PLACE, lat: 5e-324 }] });

  const id = await publish(shop);
  const found = await shop.callRows('search_listings', { p_lat: 17, p_lng: -96, p_limit: 2 });
  assert.deepEqual(
    found.map((card) => card.id),
    [id, odd],
  );
});

test('the cleaning job takes only old drafts that nobody saved', async () => {
  const owner = await market.person('Olga');
  const [empty, recent, saved] = [
    await startDraft(owner),
    await startDraft(owner),
    await startDraft(owner),
  ];
  await save(owner, saved, {
    input: { title: null, draft_values: {} },
    photos: [],
    activate: false,
  });
  await market.sql(
    `update listings set created_at = now() - interval '25 hours' where id = any ($1)`,
    [[empty, saved]],
  );
  await market.sql('select private.drop_empty_drafts(), private.prune()');
  const left = await owner.rows('select id from listings where seller_id = $1', [owner.id]);
  assert.deepEqual(left.map((l) => l.id).sort(), [recent, saved].sort());
});

test('the feeds remember what somebody looked at for half a year, what was shown for a week', async () => {
  const viewer = await market.person('Vito');
  const listingId = await publish(await market.person('Tere'));
  const add = (event: string, days: number) =>
    market.sql(
      `insert into private.recommendation_events values ($1, $2, $3, 'recent', now() - $4 * interval '1 day')`,
      [viewer.id, listingId, event, days],
    );
  const leftAfter = async (days: number) => {
    await market.sql('delete from private.recommendation_events');
    for (const event of ['impression', 'detail_view']) await add(event, days);
    await market.sql('select private.prune()');
    const left = await market.sql('select event_type as event from private.recommendation_events');
    return left.map(({ event }) => event);
  };
  assert.deepEqual(await leftAfter(6), ['impression', 'detail_view']);
  assert.deepEqual(await leftAfter(179), ['detail_view']);
  assert.deepEqual(await leftAfter(181), []);
});

test('a title must be visible, and a photo has a size or none', async () => {
  const owner = await market.person('Zoe');
  const id = await startDraft(owner);
  for (const title of ['\u00a0\u00a0', '\u200b \u2060\ufeff', '\u3164']) {
    await refuses(save(owner, id, { input: { title } }), 'invalid_input');
  }
  const photos = [{ ...photoOf(owner, id), width: 0, height: -4 }];
  await save(owner, id, { input: { title: '\u202e🎸' }, photos });
  assert.deepEqual(await owner.rows('select title from listings where id = $1', [id]), [
    { title: '🎸' },
  ]);
  assert.deepEqual(
    await owner.rows('select width, height from listing_photos where listing_id = $1', [id]),
    [{ width: null, height: null }],
  );
});

test('a person adds one view to a listing, whatever happens to the history', async () => {
  const id = await publish(await market.person('Yola'));
  const viewer = await market.person('Xavi');
  for (let round = 0; round < 3; round += 1) {
    await viewer.call('record_listing_view', { p_listing_id: id });
    await viewer.rows('delete from listing_view_history');
  }
  assert.deepEqual(await viewer.rows('select view_count from listings where id = $1', [id]), [
    { view_count: 1 },
  ]);
});
