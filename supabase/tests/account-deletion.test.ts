import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, type Market, type Person } from './market';
import { startDraft } from './selling';

let market: Market;
before(async () => {
  market = await openMarket();
});
after(() => market.close());

/** How many rows of each column that names a person name this one. */
async function rowsNaming(person: Person) {
  const columns = await market.sql(`
    select conrelid::regclass::text as name, attname as "column"
    from pg_constraint
    join pg_attribute on attrelid = conrelid and attnum = conkey[1]
    where contype = 'f' and confrelid = 'public.profiles'::regclass
    order by 1, 2`);
  const counts: Record<string, number> = {};
  for (const { name, column } of columns) {
    const [{ count }] = await market.sql(`select count(*)::int from ${name} where ${column} = $1`, [
      person.id,
    ]);
    counts[`${name}.${column}`] = count;
  }
  return counts;
}

test('a large account goes in portions, the newest listings last, and published ids stay taken', async () => {
  const [vera, otto] = [await market.person('Wera'), await market.person('Otilio')];
  const [oldest, older, newest] = [
    await market.listing(vera),
    await startDraft(vera),
    await market.listing(vera),
  ];
  for (const p_listing_id of [oldest, newest]) {
    await otto.call('make_offer', { p_listing_id, p_amount_mxn: 10 });
    await otto.call('record_listing_view', { p_listing_id });
  }
  const others = [await market.person('Rita'), await market.person('Saúl')];
  for (const other of others) {
    const listing_id = await market.listing(other);
    const conversation_id = await vera.call('get_or_create_conversation', {
      p_listing_id: listing_id,
    });
    await vera.insert('listing_favorites', { user_id: vera.id, listing_id });
    await vera.insert('user_follows', { follower_id: vera.id, following_id: other.id });
    await vera.insert('messages', { conversation_id, sender_id: vera.id, kind: 'text', body: 'x' });
  }

  while (await market.server.call('svc_clear_account', { p_user_id: vera.id, p_kept: 1 }));
  const [own] = await market.sql(
    `select (select count(*)::int from listing_favorites where user_id = $1) as favorites,
       (select count(*)::int from user_follows where follower_id = $1) as follows,
       (select count(*) < 2 from messages join conversations c on c.id = conversation_id
         where $1 in (buyer_id, seller_id)) as "messagesGone"`,
    [vera.id],
  );
  assert.deepEqual(own, { favorites: 1, follows: 1, messagesGone: true });
  const left = await vera.rows('select id, view_count from listings where seller_id = $1', [
    vera.id,
  ]);
  assert.deepEqual(left, [{ id: newest, view_count: 1 }]);
  assert.deepEqual(await otto.rows('select listing_id from listing_view_history'), []);
  assert.equal((await otto.rows('select id from conversations')).length, 1);

  await market.sql('delete from auth.users where id = $1', [vera.id]);
  const take = (id: string) => otto.insert('listings', { id, seller_id: otto.id, status: 'draft' });
  await assert.rejects(take(oldest), { code: '23505' });
  await take(older);
});

test('an account with a row in every table can be deleted, and others are put right', async () => {
  const vera = await market.person('Vera', { moderates: true });
  const otto = await market.person('Otto');
  const rate = (by: Person, saleId: string) =>
    by.call('create_or_update_review', { p_sale_id: saleId, p_rating: 5 });

  for (const [seller, buyer] of [
    [vera, otto],
    [otto, vera],
  ] as const) {
    const { saleId, handoffId } = await market.sale(seller, buyer);
    await rate(seller, saleId);
    await rate(buyer, saleId);
    const [{ id }] = await market.sql(
      'select id from listing_reviews where sale_id = $1 and reviewer_id = $2',
      [saleId, buyer.id],
    );
    await seller.call('reply_to_review', { p_review_id: id, p_body: 'Gracias' });
    await buyer.insert('reports', {
      reporter_id: buyer.id,
      target_type: 'handoff',
      target_id: handoffId,
      reason: 'other',
    });
    await seller.insert('user_follows', { follower_id: seller.id, following_id: buyer.id });
    const listingId = await market.listing(seller);
    await buyer.insert('listing_favorites', { user_id: buyer.id, listing_id: listingId });
    await buyer.call('record_listing_view', { p_listing_id: listingId });
    await buyer.call('mark_listing_not_interested', { p_listing_id: listingId });
  }

  // A deal under way in each role, and an offer that is still open.
  const held = await market.listing(otto);
  const chat = await vera.call('make_offer', { p_listing_id: held, p_amount_mxn: 10 });
  await market.acceptOffer(otto, chat);
  const sold = await market.listing(vera);
  await market.acceptOffer(
    vera,
    await otto.call('make_offer', { p_listing_id: sold, p_amount_mxn: 10 }),
  );
  await vera.call('make_offer', { p_listing_id: await market.listing(otto), p_amount_mxn: 10 });
  // Otto shared Vera's listing with somebody else.
  const pia = await market.person('Pia');
  const other = await pia.call('get_or_create_conversation', {
    p_listing_id: await market.listing(otto),
  });
  await otto.insert('messages', {
    conversation_id: other,
    sender_id: otto.id,
    body: 'Mira',
    kind: 'listing',
    shared_listing_id: sold,
  });

  await vera.call('heartbeat_user_presence', { p_client_id: crypto.randomUUID() });
  await vera.insert('push_tokens', { user_id: vera.id, token: 't', platform: 'android' });
  for (const table of ['push_preferences', 'privacy_preferences', 'guidance_dismissals']) {
    await vera.insert(table, { user_id: vera.id });
  }
  await vera.insert('saved_searches', { user_id: vera.id, label: 'x', notify: true });
  await market.sql(`insert into interest_topics values (1, 'anime', 'Anime', 'Anime', 'star', 1)`);
  await market.sql('insert into profile_interests values ($1, 1, 0)', [vera.id]);
  await market.sql(`insert into private.image_searches (user_id, words) values ($1, '{}')`, [
    vera.id,
  ]);
  await market.sql(
    `insert into private.recommendation_events values ($1, $2, 'impression', 'recent', now())`,
    [vera.id, held],
  );
  await vera.callRows('recommend_home_listings', { p_session_id: 's', p_request_id: 'r' });
  const mona = await market.person('Mona', { moderates: true });
  for (const [moderator, person] of [
    [vera, otto],
    [mona, vera],
  ] as const) {
    await moderator.call('moderate_set_user_suspension', {
      p_user_id: person.id,
      p_suspended: true,
    });
    await person.call('submit_appeal', { p_subject_type: 'suspension', p_body: 'No fui yo' });
    const [appeal] = await moderator.callRows('moderation_appeals', { p_status: 'open' });
    await moderator.call('resolve_appeal', { p_appeal_id: appeal.id, p_granted: true });
  }
  // Last, since a block ends the follows; as the server, to keep those.
  await market.sql('alter table blocked_users disable trigger user');
  await market.sql('insert into blocked_users values ($1, $2), ($2, $1)', [vera.id, otto.id]);

  const named = await rowsNaming(vera);
  assert.deepEqual(
    Object.keys(named).filter((column) => named[column] === 0),
    [],
    'every column that names a person is tried',
  );

  await market.sql('delete from auth.users where id = $1', [vera.id]);

  assert.ok(Object.values(await rowsNaming(vera)).every((count) => count === 0));
  const [left] = await market.sql(
    `select status, want_count, favorite_count,
       (select rating_count from profile_review_stats where profile_id = $2) as ratings,
       (select responded_count from profile_response_stats where profile_id = $2) as responses,
       (select follower_count + following_count from profiles where id = $2) as follows,
       (select shared_listing_id from messages where body = 'Mira') as shared
     from listings where id = $1`,
    [held, otto.id],
  );
  assert.deepEqual(left, {
    status: 'active',
    want_count: 0,
    favorite_count: 0,
    ratings: 0,
    responses: 0,
    follows: 0,
    shared: null,
  });
});
