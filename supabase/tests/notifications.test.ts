import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';

let market: Market;
before(async () => {
  market = await openMarket();
});
after(() => market.close());

const notify = (
  to: Person,
  type: string,
  actor: Person | null,
  listingId: string | null,
  params = {},
) =>
  market.sql('select private.notify($1, $2, $3, $4, null, null, $5)', [
    to.id,
    type,
    actor?.id,
    listingId,
    params,
  ]);

test('people read their own notifications and change nothing but the time they read them', async () => {
  const [ana, beto] = [await market.person('Ana'), await market.person('Beto')];
  await notify(ana, 'new_follower', beto, null);
  await notify(ana, 'new_follower', ana, null);
  const read = (who: Person) => who.rows('select id from notifications');
  assert.deepEqual([(await read(ana)).length, (await read(beto)).length], [1, 0]);
  await beto.rows('update notifications set read_at = now()');
  assert.equal((await market.news(ana))[0].read_at, null);
  await ana.rows('update notifications set read_at = now()');
  assert.ok((await market.news(ana))[0].read_at);
  await refuses(ana.rows(`update notifications set type = 'x'`), /permission denied/);
  await refuses(ana.rows('delete from notifications'), /permission denied/);
  await refuses(market.guest.rows('select id from notifications'), /permission denied/);
});

test('news of a listing does not cross a block, and matches of one search add up', async () => {
  const [seller, fan] = [await market.person('Sol'), await market.person('Fer')];
  const [first, second] = [await market.listing(seller), await market.listing(seller)];
  const search = { searchLabel: 'Licuadoras', savedSearchId: crypto.randomUUID() };
  await notify(fan, 'saved_search_match', null, first, search);
  await notify(fan, 'saved_search_match', null, second, search);
  await notify(fan, 'saved_search_match', null, second, {
    ...search,
    savedSearchId: crypto.randomUUID(),
  });
  await market.sql(
    `update notifications
     set params = params || jsonb_build_object('firstMatchAt', now() - interval '1 hour')
     where params ->> 'savedSearchId' = $1`,
    [search.savedSearchId],
  );
  await notify(fan, 'saved_search_match', null, first, search);
  const matches = await market.news(fan);
  assert.deepEqual(
    matches.map((n) => [n.params.count, n.listing_id]),
    [
      [2, second],
      [1, second],
      [1, first],
    ],
  );

  await fan.insert('blocked_users', { blocker_id: fan.id, blocked_id: seller.id });
  await notify(fan, 'price_drop', seller, first, { amount: 1, oldAmount: 2 });
  await notify(fan, 'listing_published', seller, first);
  assert.equal((await market.news(fan)).length, matches.length);
  await notify(fan, 'offer_rejected', seller, first); // a running deal goes on
  assert.equal((await market.news(fan)).length, matches.length + 1);
});

test('who saved a listing is not told', async () => {
  const [seller, fan] = [await market.person('Luz'), await market.person('Memo')];
  await fan.insert('listing_favorites', {
    user_id: fan.id,
    listing_id: await market.listing(seller),
  });
  const [milestone] = await market.news(seller);
  assert.deepEqual(
    [milestone.actor_id, milestone.params],
    [null, { type: 'favorite_milestone', count: 1, listingTitle: 'Licuadora' }],
  );
});

test('pushes go to devices that want them, once, and again when nobody finished them', async () => {
  await market.sql('delete from private.push_outbox');
  const [seller, buyer] = [
    await market.person('Nora', { locale: 'en' }),
    await market.person('Olaf'),
  ];
  await seller.insert('push_tokens', { user_id: seller.id, token: 'phone', platform: 'android' });
  const listingId = await market.listing(seller);
  const chat = await buyer.call('make_offer', { p_listing_id: listingId, p_amount_mxn: 70 });
  await buyer.insert('messages', {
    conversation_id: chat,
    sender_id: buyer.id,
    body: '¿Va?',
    kind: 'text',
  });
  await seller.insert('messages', {
    conversation_id: chat,
    sender_id: seller.id,
    body: 'Va',
    kind: 'text',
  });

  const claim = () => market.server.callRows('svc_claim_pushes', { p_limit: 10 });
  const [offer, message, ...more] = await claim();
  assert.deepEqual(more, []); // the buyer has no device
  assert.deepEqual(
    [
      offer.tokens,
      offer.locale,
      offer.category,
      offer.type,
      offer.params.amount,
      offer.data.conversationId,
    ],
    [['phone'], 'en', 'offers', 'offer_received', 70, chat],
  );
  assert.match(offer.data.imageUrl, /^listing\//);
  assert.deepEqual(
    [
      message.category,
      message.type,
      message.kind,
      message.sender_name,
      message.body,
      Object.keys(message.data).sort(),
    ],
    ['messages', null, 'text', 'Olaf', '¿Va?', ['conversationId', 'imageUrl', 'messageId']],
  );

  assert.deepEqual(await claim(), []);
  await market.sql(`update private.push_outbox set claimed_at = now() - interval '6 minutes'`);
  await seller.insert('push_preferences', { user_id: seller.id, offers: false });
  assert.deepEqual(
    (await claim()).map((push) => push.id),
    [message.id],
  );
  await market.server.call('svc_finish_pushes', { p_ids: [message.id], p_dead_tokens: ['phone'] });
  assert.deepEqual(await market.sql('select id from private.push_outbox'), []);
  assert.deepEqual(await seller.rows('select id from push_tokens'), []);
  await refuses(seller.callRows('svc_claim_pushes', { p_limit: 10 }), /permission denied/);
});

test('what the relay does not take is tried all day, but read news no longer ring', async () => {
  const [ana, beto] = [await market.person('Ada'), await market.person('Blas')];
  await ana.insert('push_tokens', { user_id: ana.id, token: 'laptop', platform: 'android' });
  const chat = await beto.call('get_or_create_conversation', {
    p_listing_id: await market.listing(ana),
  });
  await market.sql('delete from private.push_outbox');
  await notify(ana, 'account_suspended', null, null);
  await notify(ana, 'new_follower', beto, null);
  const message = { conversation_id: chat, sender_id: beto.id, body: 'Hola', kind: 'text' };
  await beto.insert('messages', message);

  const claimed = async () => {
    const rows = await market.server.callRows('svc_claim_pushes', { p_limit: 10 });
    await market.server.call('svc_finish_pushes', {
      p_ids: [],
      p_dead_tokens: [],
      p_refused_ids: rows.map(({ id }) => id),
    });
    await market.sql(
      `update private.push_outbox
       set created_at = created_at - interval '2 hours', claimed_at = claimed_at - interval '31 minutes'`,
    );
    return rows.map(({ type }) => type);
  };
  for (let attempt = 0; attempt < 10; attempt += 1) {
    assert.deepEqual(await claimed(), ['account_suspended', 'new_follower', null]);
  }
  await ana.rows(`update notifications set read_at = now() where type = 'new_follower'`);
  await ana.call('mark_conversation_read', { p_conversation_id: chat });
  assert.deepEqual(await claimed(), ['account_suspended']);
  await claimed();
  assert.deepEqual(await claimed(), []);
});

test('after an outage new pushes go out, however many old ones are left', async () => {
  const [ana, beto] = [await market.person('Alma'), await market.person('Bruno')];
  await ana.insert('push_tokens', { user_id: ana.id, token: 'tablet', platform: 'android' });
  await market.sql('delete from private.push_outbox');
  await notify(ana, 'account_suspended', null, null);
  await market.sql(`update private.push_outbox set created_at = now() - interval '25 hours'`);
  // Nobody waits for these: there is no device.
  await market.sql(
    `select private.notify($1, 'account_suspended', null, null, null, null, null)
     from generate_series(1, 1000)`,
    [beto.id],
  );
  await notify(ana, 'new_follower', beto, null);
  const claimed = await market.server.callRows('svc_claim_pushes', { p_limit: 10 });
  assert.deepEqual(
    claimed.map(({ type }) => type),
    ['new_follower'],
  );
});

test('server functions learn when an allowance is used up', async () => {
  const person = await market.person('Rita');
  const use = () =>
    market.server.call('svc_use_quota', { p_user_id: person.id, p_kind: 'image_search' });
  await market.sql(
    `insert into private.usage_log (user_id, kind) select $1, 'image_search' from generate_series(1, 29)`,
    [person.id],
  );
  assert.deepEqual([await use(), await use()], [true, false]);
});
