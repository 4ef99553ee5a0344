import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';

let market: Market;
let seller: Person;
let stranger: Person;

before(async () => {
  market = await openMarket();
  seller = await market.person('Ana');
  stranger = await market.person('Carla', { locale: 'en' });
});
after(() => market.close());

let buyers = 0;
const newBuyer = () => market.person(`Buyer ${++buyers}`);
const offer = (by: Person, listingId: string, amount = 400) =>
  by.call('make_offer', { p_listing_id: listingId, p_amount_mxn: amount }) as Promise<string>;
const answer = (by: Person, offerId: string, accept: boolean) =>
  by.call('respond_to_offer', { p_offer_id: offerId, p_accept: accept });
const counter = (by: Person, offerId: string, amount = 450) =>
  by.call('counter_offer', { p_offer_id: offerId, p_amount_mxn: amount });
const withdraw = (by: Person, offerId: string) =>
  by.call('withdraw_offer', { p_offer_id: offerId });
const suspend = (person: Person) =>
  market.sql('insert into private.suspensions (user_id) values ($1)', [person.id]);
const block = (by: Person, whom: Person) =>
  by.insert('blocked_users', { blocker_id: by.id, blocked_id: whom.id });
const statusOf = async (table: string, id: string) =>
  (await market.sql(`select status from ${table} where id = $1`, [id]))[0].status;
const cards = async (chat: string) =>
  (
    await market.sql(
      `select coalesce(offer_event, handoff_event, kind) as event, body, sender_id
       from messages where conversation_id = $1 order by created_at`,
      [chat],
    )
  ).map(({ event, body, sender_id }) => ({ event, body, by: sender_id }));
const news = async (to: Person) =>
  (await market.news(to)).map(({ type, actor_id, params }) => ({ type, actor_id, params }));

test('an offer is countered, accepted, delivered and confirmed', async () => {
  const buyer = await newBuyer();
  const other = await newBuyer();
  const listingId = await market.listing(seller, { title: 'Bici' });
  const chat = await offer(buyer, listingId);
  const otherChat = await offer(other, listingId, 100);

  const [unread] = await seller.callRows('conversation_unread_counts');
  assert.equal(unread.unread, 1);

  const first = await market.pendingOffer(chat);
  await counter(seller, first.id);
  const second = await market.pendingOffer(chat);
  assert.deepEqual(
    [
      second.amount_mxn,
      second.created_by,
      second.parent_offer_id,
      await statusOf('listing_offers', first.id),
    ],
    [450, seller.id, first.id, 'countered'],
  );
  assert.equal(Math.round((second.expires_at - second.created_at) / 3_600_000), 48);

  const handoff = await market.acceptOffer(buyer, chat);
  assert.equal(await statusOf('listings', listingId), 'reserved');
  await refuses(offer(await newBuyer(), listingId), 'listing_is_not_active');
  const otherOffer = await market.pendingOffer(otherChat);
  assert.equal(otherOffer.status, 'pending');

  await refuses(buyer.call('mark_handoff_delivered', { p_handoff_id: handoff }), 'not_allowed');
  await refuses(buyer.call('confirm_handoff_received', { p_handoff_id: handoff }), 'wrong_state');
  await seller.call('mark_handoff_delivered', { p_handoff_id: handoff });
  await refuses(seller.call('confirm_handoff_received', { p_handoff_id: handoff }), 'not_allowed');
  await refuses(buyer.call('cancel_handoff', { p_handoff_id: handoff }), 'wrong_state');
  const saleId = await buyer.call('confirm_handoff_received', { p_handoff_id: handoff });
  await refuses(buyer.call('confirm_handoff_received', { p_handoff_id: handoff }), 'wrong_state');

  assert.equal(await statusOf('listings', listingId), 'sold');
  assert.equal(await market.pendingOffer(otherChat), undefined);
  await refuses(answer(seller, otherOffer.id, true), 'listing_is_not_active');
  await refuses(withdraw(other, otherOffer.id), 'listing_is_not_active');
  const [sale] = await buyer.rows(
    `select s.*, m.created_at as told_at from listing_sales s
     join messages m on m.handoff_event = 'confirmed' and m.conversation_id = s.conversation_id`,
  );
  assert.equal(sale.id, saleId);
  assert.deepEqual(sale.sold_at, sale.told_at);
  assert.equal(sale.offer_id, second.id);

  assert.deepEqual(await cards(chat), [
    { event: 'created', body: 'Oferta', by: buyer.id },
    { event: 'countered', body: 'Oferta', by: seller.id },
    { event: 'accepted', body: 'Oferta', by: buyer.id },
    { event: 'delivered', body: 'El vendedor marcó la entrega', by: seller.id },
    { event: 'confirmed', body: 'El comprador confirmó que recibió', by: buyer.id },
  ]);
  assert.deepEqual(await news(buyer), [
    {
      type: 'offer_countered',
      actor_id: seller.id,
      params: { type: 'offer_countered', actorName: 'Ana', listingTitle: 'Bici', amount: 450 },
    },
  ]);
  const told = (await news(seller)).filter(({ actor_id }) => actor_id === buyer.id);
  const names = { actorName: buyer.name, listingTitle: 'Bici' };
  assert.deepEqual(
    told.map(({ params }) => params),
    [
      { type: 'offer_received', ...names, amount: 400 },
      { type: 'offer_accepted', ...names },
      { type: 'listing_sold', ...names },
    ],
  );
});

test('every refusal of the four offer calls', async () => {
  const buyer = await newBuyer();
  const listingId = await market.listing(seller);
  for (const amount of [0, -5, 10_000_001, null as never]) {
    await refuses(offer(buyer, listingId, amount), 'invalid_offer_amount');
  }
  await refuses(offer(seller, listingId), 'not_offer_participant');
  await refuses(offer(buyer, crypto.randomUUID()), 'listing_is_not_active');

  const chat = await offer(buyer, listingId);
  const { id } = await market.pendingOffer(chat);
  await refuses(offer(buyer, listingId), 'offer_already_pending');
  await Promise.all(
    [answer(stranger, id, true), counter(stranger, id), withdraw(stranger, id)].map((attempt) =>
      refuses(attempt, 'not_offer_participant'),
    ),
  );
  await refuses(answer(seller, crypto.randomUUID(), true), 'not_offer_participant');
  await refuses(answer(buyer, id, true), 'not_your_turn');
  await refuses(counter(buyer, id), 'not_your_turn');
  await refuses(withdraw(seller, id), 'not_offer_author');
  await refuses(counter(seller, id, 0), 'invalid_offer_amount');

  await withdraw(buyer, id);
  await Promise.all(
    [answer(seller, id, true), counter(seller, id), withdraw(buyer, id)].map((attempt) =>
      refuses(attempt, 'offer_already_resolved'),
    ),
  );

  await offer(buyer, listingId);
  const lapsed = await market.pendingOffer(chat);
  await market.sql(`update listing_offers set expires_at = now() where id = $1`, [lapsed.id]);
  await Promise.all(
    [answer(seller, lapsed.id, false), counter(seller, lapsed.id), withdraw(buyer, lapsed.id)].map(
      (attempt) => refuses(attempt, 'offer_expired'),
    ),
  );
  await offer(buyer, listingId, 333); // the lapsed one makes room
  await refuses(answer(seller, lapsed.id, false), 'offer_expired');

  await market.sql(`update listing_offers set expires_at = now() where conversation_id = $1`, [
    chat,
  ]);
  await market.sql('select private.expire_offers()');
  assert.equal(await market.pendingOffer(chat), undefined);

  await market.sql(
    `insert into private.usage_log (user_id, kind) select $1, 'offer' from generate_series(1, 30)`,
    [buyer.id],
  );
  await refuses(offer(buyer, listingId), 'rate_limited');
  await refuses(
    market.guest.call('make_offer', { p_listing_id: listingId, p_amount_mxn: 1 }),
    /permission denied/,
  );
});

test('suspended and blocked people can only say no', async () => {
  const owner = await market.person('Olga');
  const listingId = await market.listing(owner);
  const [blocked, suspended] = [await newBuyer(), await newBuyer()];
  const offers = [];
  for (const buyer of [blocked, suspended]) {
    const chat = await offer(buyer, listingId);
    await counter(owner, (await market.pendingOffer(chat)).id);
    offers.push((await market.pendingOffer(chat)).id);
  }
  await block(owner, blocked);
  await suspend(suspended);
  for (const [buyer, id, message] of [
    [blocked, offers[0], 'blocked'],
    [suspended, offers[1], 'user_suspended'],
  ] as const) {
    await refuses(answer(buyer, id, true), message);
    await refuses(counter(buyer, id), message);
    await refuses(offer(buyer, listingId), message);
    await answer(buyer, id, false);
    assert.equal(await statusOf('listing_offers', id), 'rejected');
  }

  const buyer = await newBuyer();
  const chat = await offer(buyer, listingId);
  await counter(owner, (await market.pendingOffer(chat)).id);
  await suspend(owner);
  const { id } = await market.pendingOffer(chat);
  await refuses(answer(buyer, id, true), 'listing_is_not_active');
  await refuses(offer(await newBuyer(), listingId), 'listing_is_not_active');
});

test('of two buyers, and of delivery and cancelling, the first wins', async () => {
  const [one, two] = [await newBuyer(), await newBuyer()];
  const listingId = await market.listing(seller);
  const ids = [];
  for (const buyer of [one, two]) {
    const chat = await offer(buyer, listingId);
    await counter(seller, (await market.pendingOffer(chat)).id);
    ids.push((await market.pendingOffer(chat)).id);
  }
  await answer(one, ids[0], true);
  await refuses(answer(two, ids[1], true), 'listing_is_not_active');
  const [{ id }] = await market.sql('select id from listing_handoffs where listing_id = $1', [
    listingId,
  ]);
  await one.call('cancel_handoff', { p_handoff_id: id });
  await refuses(seller.call('mark_handoff_delivered', { p_handoff_id: id }), 'wrong_state');
  assert.equal(await statusOf('listings', listingId), 'active');
});

test('a cancelled hand-off frees the listing and releases the offer', async () => {
  const listingId = await market.listing(seller);
  const chat = await offer(stranger, listingId);
  const accepted = await market.pendingOffer(chat);
  const handoff = await market.acceptOffer(seller, chat);
  await refuses(
    (await newBuyer()).call('cancel_handoff', { p_handoff_id: handoff }),
    'not_allowed',
  );
  await seller.call('cancel_handoff', { p_handoff_id: handoff });
  assert.equal(await statusOf('listings', listingId), 'active');
  assert.equal(await statusOf('listing_offers', accepted.id), 'withdrawn');
  assert.deepEqual((await cards(chat)).slice(-2), [
    { event: 'cancelled', body: 'The transaction was cancelled', by: seller.id },
    { event: 'released', body: 'Offer', by: seller.id },
  ]);
  await offer(stranger, listingId); // and the deal can start again
});

test('deleting a listing ends what was being arranged, not what was delivered', async () => {
  const gone = (id: string) =>
    seller.rows(`update listings set status = 'deleted' where id = $1`, [id]);
  const buyer = await newBuyer();
  const arranging = await market.listing(seller);
  const chat = await offer(buyer, arranging);
  const handoff = await market.acceptOffer(seller, chat);
  await gone(arranging);
  assert.equal(await statusOf('listing_handoffs', handoff), 'cancelled');
  assert.equal(await statusOf('listings', arranging), 'deleted');

  const delivered = await market.listing(seller);
  const second = await market.acceptOffer(seller, await offer(buyer, delivered));
  await seller.call('mark_handoff_delivered', { p_handoff_id: second });
  await gone(delivered);
  assert.ok(await buyer.call('confirm_handoff_received', { p_handoff_id: second }));
  assert.equal(await statusOf('listings', delivered), 'deleted');

  const offered = await market.listing(seller);
  const pending = await market.pendingOffer(await offer(buyer, offered));
  await gone(offered);
  await refuses(answer(seller, pending.id, true), 'listing_is_not_active');
});

test('deals are read by their parties alone and written by nobody', async () => {
  const buyer = await newBuyer();
  await market.sale(seller, buyer);
  for (const table of ['listing_offers', 'listing_handoffs', 'listing_sales']) {
    const mine = (person: Person) =>
      person.rows(`select id from ${table} where buyer_id = $1`, [buyer.id]);
    assert.deepEqual(
      [(await mine(buyer)).length, (await mine(seller)).length, (await mine(stranger)).length],
      [1, 1, 0],
    );
    await refuses(market.guest.rows(`select id from ${table}`), /permission denied/);
    await refuses(buyer.rows(`update ${table} set buyer_id = buyer_id`), /permission denied/);
    await refuses(buyer.rows(`delete from ${table}`), /permission denied/);
  }
});
