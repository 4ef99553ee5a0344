import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';
import { publish, save, startDraft } from './selling';

let market: Market;
let moderator: Person;
let seller: Person;
let buyer: Person;

before(async () => {
  market = await openMarket();
  moderator = await market.person('Mona', { moderates: true });
  seller = await market.person('Ana');
  buyer = await market.person('Beto');
});
after(() => market.close());

const report = (by: Person, type: string, id: string, reason = 'scam', more = {}) =>
  by.insert('reports', { reporter_id: by.id, target_type: type, target_id: id, reason, ...more });
const suspend = (person: Person, more = {}) =>
  moderator.call('moderate_set_user_suspension', {
    p_user_id: person.id,
    p_suspended: true,
    ...more,
  });
const lift = (person: Person) =>
  moderator.call('moderate_set_user_suspension', { p_user_id: person.id, p_suspended: false });
const remove = (id: string) => moderator.call('moderate_remove_listing', { p_listing_id: id });
const appeal = (by: Person, type: string, subject?: string) =>
  by.call('submit_appeal', {
    p_subject_type: type,
    p_body: 'Fue un error',
    ...(subject && { p_subject_id: subject }),
  });
const statusOf = async (id: string) =>
  (await market.sql('select status from listings where id = $1', [id]))[0].status;
const openAppealOf = async (by: Person) =>
  (await moderator.callRows('moderation_appeals', { p_status: 'open' })).find(
    (each) => each.user_id === by.id,
  );
const grant = async (to: Person) =>
  moderator.call('resolve_appeal', { p_appeal_id: (await openAppealOf(to)).id, p_granted: true });
const lastNews = async (to: Person) => (await market.news(to)).at(-1);

test('reports: who may file what, and who hears of it', async () => {
  const { saleId, handoffId, conversationId, listingId } = await market.sale(seller, buyer);
  const stranger = await market.person('Carla');
  const [message] = await market.sql('select id from messages where conversation_id = $1', [
    conversationId,
  ]);
  const draft = await market.listing(seller);
  await market.sql(`update listings set status = 'draft' where id = $1`, [draft]);

  await report(buyer, 'sale', saleId, 'not_received', { details: 'Nada' });
  await refuses(report(buyer, 'sale', saleId, 'scam'), /reports_one_open/);
  assert.deepEqual((await lastNews(moderator))?.params, {
    type: 'report_filed',
    reason: 'not_received',
  });
  for (const [type, id] of [
    ['sale', saleId],
    ['handoff', handoffId],
    ['message', message.id],
    ['listing', draft],
    ['user', saleId],
  ]) {
    await refuses(report(stranger, type, id), 'not_allowed');
  }
  await refuses(report(buyer, 'listing', listingId, 'not_received'), 'invalid_input');
  await refuses(report(buyer, 'sale', saleId, 'spam'), 'invalid_input');
  await refuses(
    report(buyer, 'listing', listingId, 'spam', { details: 'x'.repeat(1001) }),
    'invalid_input',
  );
  await refuses(
    report(buyer, 'listing', listingId, 'spam', { reporter_id: seller.id }),
    'not_allowed',
  );
  await refuses(
    report(buyer, 'listing', listingId, 'spam', { severity: 'low' }),
    /permission denied/,
  );
  await refuses(buyer.rows('select id from reports'), /permission denied/);
  await refuses(buyer.callRows('moderation_queue'), 'not_allowed');

  await report(buyer, 'message', message.id, 'offensive');
  await report(buyer, 'handoff', handoffId, 'other');
  await report(buyer, 'user', seller.id, 'spam');
  await report(buyer, 'listing', listingId, 'prohibited');
  const queue = await moderator.callRows('moderation_queue', { p_status: 'open' });
  assert.deepEqual(
    queue.map((r) => [r.target_type, r.severity, r.reporter_username]),
    [
      ['sale', 'medium', 'beto'],
      ['message', 'medium', 'beto'],
      ['handoff', 'low', 'beto'],
      ['user', 'low', 'beto'],
      ['listing', 'high', 'beto'],
    ],
  );
  const targets = queue.map((r) => r.target);
  assert.deepEqual(
    [targets[0].amountMxn, targets[0].sellerUsername, targets[0].buyerSuspendedAt],
    [400, 'ana', null],
  );
  assert.equal(targets[1].listingTitle, 'Licuadora');
  assert.equal(targets[2].body, 'Licuadora · @ana, @beto');
  for (const [title, body] of [
    ['Camioneta familiar 2019, siete pasajeros, factura original', /^.{40}… · @ana, @beto$/],
    [null, /^@ana, @beto$/],
  ]) {
    await market.sql(`update listings set title = $2, status = 'deleted' where id = $1`, [
      listingId,
      title,
    ]);
    const [row] = await moderator.callRows('moderation_queue', { p_report_id: queue[2].id });
    assert.match(row.target.body, body as RegExp);
  }
  assert.equal(targets[3].displayName, 'Ana');
  assert.equal(targets[4].sellerId, seller.id);

  const resolve = (id: string, status: string) =>
    moderator.call('resolve_report', { p_report_id: id, p_status: status });
  const [{ id }] = queue;
  await resolve(id, 'reviewed');
  assert.deepEqual((await lastNews(buyer))?.params, {
    type: 'report_resolved',
    outcome: 'reviewed',
  });
  await resolve(id, 'actioned');
  await refuses(resolve(id, 'reviewed'), 'wrong_state');
  await refuses(resolve(id, 'open'), 'invalid_input');
  await report(buyer, 'sale', saleId); // closed ones make room
  const [closed] = await moderator.callRows('moderation_queue', { p_report_id: id, p_limit: 1 });
  assert.equal(closed.status, 'actioned');

  await market.sql(
    `insert into private.usage_log (user_id, kind) select $1, 'report' from generate_series(1, 30)`,
    [buyer.id],
  );
  await refuses(report(buyer, 'user', stranger.id), 'rate_limited');
});

test('a suspension hides what is for sale and stops new business until it ends', async () => {
  const owner = await market.person('Dora');
  const listingId = await market.listing(owner);
  const sees = async (who: { rows: Person['rows'] }) =>
    (await who.rows('select id from listings where id = $1', [listingId])).length;
  const { conversationId, listingId: soldId } = await market.sale(owner, buyer);

  await suspend(owner, { p_reason: 'spam', p_days: 3 });
  assert.deepEqual((await lastNews(owner))?.params, { type: 'account_suspended', reason: 'spam' });
  assert.deepEqual([await sees(market.guest), await sees(buyer), await sees(owner)], [0, 0, 1]);
  assert.equal(
    (await market.guest.rows('select id from listings where id = $1', [soldId])).length,
    1,
  );
  await refuses(owner.insert('listings', { seller_id: owner.id }), 'user_suspended');
  await refuses(
    owner.insert('messages', {
      conversation_id: conversationId,
      sender_id: owner.id,
      body: 'Hola',
      kind: 'text',
    }),
    'user_suspended',
  );

  const status = async () => (await owner.callRows('my_moderation_status'))[0];
  const days = async () => Math.round(((await status()).suspended_until - Date.now()) / 86_400_000);
  const told = (await market.news(owner)).length;
  await suspend(owner, { p_days: 7 });
  await suspend(owner, { p_days: 3 });
  assert.equal(await days(), 7);
  await suspend(owner);
  await suspend(owner, { p_days: 30 });
  assert.equal((await status()).suspended_until, null);
  assert.equal((await status()).suspension_reason, 'spam');
  assert.equal((await market.news(owner)).length, told);

  await lift(owner);
  assert.equal(await sees(market.guest), 1);
  assert.equal(await status(), undefined);

  await suspend(owner, { p_days: 1 });
  await market.sql(`update private.suspensions set suspended_until = now() where user_id = $1`, [
    owner.id,
  ]);
  assert.equal(await status(), undefined);
  assert.equal(await sees(market.guest), 1);

  await refuses(suspend(owner, { p_days: 0 }), 'invalid_input');
  await refuses(suspend(owner, { p_reason: 'x' }), 'invalid_input');
  await refuses(
    buyer.call('moderate_set_user_suspension', { p_user_id: owner.id, p_suspended: true }),
    'not_allowed',
  );
});

test('an appeal is filed once, decided once and gives back what was taken', async () => {
  const owner = await market.person('Eva');
  await refuses(appeal(owner, 'suspension'), 'wrong_state');
  await suspend(owner);
  await report(seller, 'user', owner.id, 'spam');
  await appeal(owner, 'suspension');
  assert.deepEqual((await lastNews(moderator))?.params, {
    type: 'appeal_filed',
    subjectType: 'suspension',
  });
  await refuses(appeal(owner, 'suspension'), 'appeal_already_open');
  const [mine] = await owner.callRows('my_moderation_status');
  assert.deepEqual([mine.can_appeal, mine.appeals[0].status], [false, 'open']);

  const [open] = await moderator.callRows('moderation_appeals', { p_status: 'open' });
  assert.deepEqual(
    [open.username, open.subject_type, open.subject.suspendedUntil, open.related_reports[0].reason],
    ['eva', 'suspension', null, 'spam'],
  );
  const decide = (granted: boolean, note?: string) =>
    moderator.call('resolve_appeal', {
      p_appeal_id: open.id,
      p_granted: granted,
      ...(note && { p_note: note }),
    });
  await refuses(
    owner.call('resolve_appeal', { p_appeal_id: open.id, p_granted: true }),
    'not_allowed',
  );
  await decide(true, ' Perdón ');
  await refuses(decide(false), 'wrong_state');
  const [after] = await owner.callRows('my_moderation_status');
  assert.deepEqual(
    [after.suspended_at, after.appeals[0].status, after.appeals[0].moderatorNote],
    [null, 'granted', 'Perdón'],
  );
  assert.deepEqual((await lastNews(owner))?.params, {
    type: 'appeal_resolved',
    outcome: 'granted',
  });
});

test('a removed listing closes its deals and comes back as what it was', async () => {
  const owner = await market.person('Fede');
  const arranging = await publish(owner);
  const chat = await buyer.call('make_offer', { p_listing_id: arranging, p_amount_mxn: 5 });
  await market.acceptOffer(owner, chat);
  const delivered = await market.listing(owner);
  const handoff = await market.acceptOffer(
    owner,
    await buyer.call('make_offer', { p_listing_id: delivered, p_amount_mxn: 5 }),
  );
  await owner.call('mark_handoff_delivered', { p_handoff_id: handoff });
  const incomplete = await market.listing(owner);
  await market.sql('delete from listing_photos where listing_id = $1', [incomplete]);
  const { listingId: sold } = await market.sale(owner, buyer);

  await refuses(buyer.call('moderate_remove_listing', { p_listing_id: sold }), 'not_allowed');
  for (const [id, restored] of [
    [arranging, 'active'],
    [delivered, 'reserved'],
    [incomplete, 'draft'],
    [sold, 'sold'],
  ] as const) {
    await refuses(appeal(owner, 'listing', id), 'wrong_state');
    await remove(id);
    await refuses(remove(id), 'wrong_state');
    assert.equal((await lastNews(owner))?.type, 'listing_removed');
    await refuses(appeal(buyer, 'listing', id), 'wrong_state');
    await appeal(owner, 'listing', id);
    const [open] = await moderator.callRows('moderation_appeals', { p_status: 'open' });
    await moderator.call('resolve_appeal', { p_appeal_id: open.id, p_granted: true });
    assert.equal(await statusOf(id), restored);
  }
  const [cancelled] = await market.sql(
    `select sender_id from messages where conversation_id = $1 and handoff_event = 'cancelled'`,
    [chat],
  );
  assert.equal(cancelled.sender_id, owner.id);
  assert.ok(await buyer.call('confirm_handoff_received', { p_handoff_id: handoff }));

  const again = await market.listing(owner);
  await remove(again);
  await appeal(owner, 'listing', again);
  const last = await market.listing(owner);
  await remove(last);
  await refuses(appeal(owner, 'listing', last), 'rate_limit_appeals');
});

test('a granted appeal publishes nothing that is unfit for sale', async () => {
  const owner = await market.person('Gabo');
  const longDraft = await startDraft(owner);
  await save(owner, longDraft, { input: { title: 'x'.repeat(5000) }, activate: false });
  const fineDraft = await startDraft(owner);
  await save(owner, fineDraft, { activate: false });
  const withoutPlace = await publish(owner);
  await market.sql('delete from listing_meetup_places where listing_id = $1', [withoutPlace]);
  const leaver = await market.person('Hugo');
  const { listingId: sold } = await market.sale(owner, leaver);
  await market.sql('delete from auth.users where id = $1', [leaver.id]);

  const restored = [];
  for (const id of [longDraft, fineDraft, withoutPlace, sold]) {
    await remove(id);
    await appeal(owner, 'listing', id);
    await grant(owner);
    restored.push(await statusOf(id));
  }
  assert.deepEqual(restored, ['draft', 'draft', 'draft', 'sold']);
});

test('an appeal belongs to the suspension it was made for', async () => {
  const owner = await market.person('Ines');
  const status = async () => (await owner.callRows('my_moderation_status'))[0];
  await suspend(owner, { p_days: 3, p_reason: 'spam' });
  await appeal(owner, 'suspension');
  await market.sql('update private.suspensions set suspended_until = now() where user_id = $1', [
    owner.id,
  ]);
  await suspend(owner, { p_reason: 'scam' });
  assert.equal((await status()).can_appeal, true);
  await appeal(owner, 'suspension');
  await refuses(appeal(owner, 'suspension'), 'appeal_already_open');

  assert.equal((await openAppealOf(owner)).subject.suspensionReason, 'spam');
  await grant(owner);
  assert.equal((await status()).suspension_reason, 'scam');
  await grant(owner);
  assert.equal((await status()).suspended_at, null);
});

test('lifting a suspension decides the appeal against it', async () => {
  const owner = await market.person('Irma');
  await suspend(owner);
  await appeal(owner, 'suspension');
  const { id } = await openAppealOf(owner);
  await lift(owner);
  await refuses(
    moderator.call('resolve_appeal', { p_appeal_id: id, p_granted: false }),
    'wrong_state',
  );
  const [{ appeals }] = await owner.callRows('my_moderation_status');
  assert.equal(appeals[0].status, 'granted');
  assert.deepEqual((await lastNews(owner))?.params, {
    type: 'appeal_resolved',
    outcome: 'granted',
  });
});

test('a suspension ends the offers of a buyer, and a running hand-off goes on', async () => {
  const client = await market.person('Jano');
  const offer = async () =>
    client.call('make_offer', { p_listing_id: await market.listing(seller), p_amount_mxn: 5 });
  const p_handoff_id = await market.acceptOffer(seller, await offer());
  const [chat, counteredChat] = [await offer(), await offer()];
  const { id: p_offer_id } = await market.pendingOffer(chat);
  const { id: countered } = await market.pendingOffer(counteredChat);
  await seller.call('counter_offer', { p_offer_id: countered, p_amount_mxn: 6 });
  await suspend(client);
  assert.equal(await market.pendingOffer(chat), undefined);
  await refuses(seller.call('respond_to_offer', { p_offer_id, p_accept: true }), 'offer_expired');
  const { id: p_counter_id } = await market.pendingOffer(counteredChat);
  await refuses(
    client.call('respond_to_offer', { p_offer_id: p_counter_id, p_accept: true }),
    'user_suspended',
  );
  await seller.call('withdraw_offer', { p_offer_id: p_counter_id });
  await seller.call('mark_handoff_delivered', { p_handoff_id });
  assert.ok(await client.call('confirm_handoff_received', { p_handoff_id }));
});

test('whoever reports a lot hides nobody else from the desk', async () => {
  await market.sql('delete from reports');
  const [flood, quiet] = [await market.person('Kiko'), await market.person('Lola')];
  const file = (reporter: string | null, minute: number) =>
    market.sql(
      `insert into reports (reporter_id, target_type, target_id, reason, created_at)
       values ($1, 'user', gen_random_uuid(), 'spam', now() + make_interval(mins => $2))`,
      [reporter, minute],
    );
  for (let minute = 0; minute < 101; minute += 1) await file(flood.id, minute);
  for (const minute of [200, 201]) await file(quiet.id, minute);
  for (const minute of [300, 301]) await file(null, minute);
  const queue = await moderator.callRows('moderation_queue', { p_status: 'open' });
  const reporters = queue.map((each) => each.reporter_username);
  assert.deepEqual(reporters.slice(0, 7), ['kiko', 'lola', null, null, 'kiko', 'lola', 'kiko']);
  assert.equal(reporters.length, 100);
  const times = queue.slice(6).map((each) => +each.created_at);
  assert.deepEqual(
    times,
    times.toSorted((a, b) => a - b),
  );
});

test('moderators neither hear of, see nor decide what is about themselves', async () => {
  const nico = await market.person('Nico', { moderates: true });
  const client = await market.person('Olga');
  const { listingId, saleId, handoffId, conversationId } = await market.sale(nico, client);
  const [message] = await market.sql(
    'select id from messages where conversation_id = $1 and sender_id = $2',
    [conversationId, nico.id],
  );
  const targets = {
    user: nico.id,
    listing: listingId,
    message: message.id,
    sale: saleId,
    handoff: handoffId,
  };
  for (const [type, id] of Object.entries(targets)) await report(client, type, id);
  const filed = async (by: Person) =>
    (await by.callRows('moderation_queue')).filter((each) => each.reporter_id === client.id);

  assert.deepEqual([(await filed(moderator)).length, await filed(nico)], [5, []]);
  for (const { id } of await filed(moderator)) {
    assert.deepEqual(await nico.callRows('moderation_queue', { p_report_id: id }), []);
    await refuses(
      nico.call('resolve_report', { p_report_id: id, p_status: 'reviewed' }),
      'not_allowed',
    );
  }
  await refuses(nico.call('moderate_remove_listing', { p_listing_id: listingId }), 'not_allowed');
  await refuses(
    nico.call('moderate_set_user_suspension', { p_user_id: nico.id, p_suspended: true }),
    'not_allowed',
  );

  await remove(listingId);
  await appeal(nico, 'listing', listingId);
  const { id } = await openAppealOf(nico);
  assert.deepEqual(await nico.callRows('moderation_appeals', { p_appeal_id: id }), []);
  await refuses(nico.call('resolve_appeal', { p_appeal_id: id, p_granted: true }), 'not_allowed');
  assert.deepEqual(
    (await market.news(nico)).filter(({ type }) => type.endsWith('_filed')),
    [],
  );
});

test('a suspended moderator has no powers until the suspension ends', async () => {
  const pepe = await market.person('Pepe', { moderates: true });
  const removed = await market.listing(seller);
  await remove(removed);
  await suspend(pepe);

  assert.equal(await pepe.call('is_moderator'), false);
  assert.deepEqual(await pepe.rows('select id from listings where id = $1', [removed]), []);
  await refuses(pepe.callRows('moderation_queue'), 'not_allowed');
  for (const { id } of [pepe, buyer]) {
    await refuses(
      pepe.call('moderate_set_user_suspension', { p_user_id: id, p_suspended: false }),
      'not_allowed',
    );
  }
  await report(seller, 'user', buyer.id);
  assert.equal((await lastNews(pepe))?.type, 'account_suspended');

  await lift(pepe);
  assert.equal(await pepe.call('is_moderator'), true);
});

test('follows are limited, and those of a suspended account tell nobody', async () => {
  const eager = await market.person('Quique');
  const crowd = await market.sql(
    `insert into auth.users (email) select n || '@crowd.test' from generate_series(1, 101) n returning id`,
  );
  const follow = (people: { id: string }[]) =>
    eager.rows(
      'insert into user_follows (follower_id, following_id) select $1, unnest($2::uuid[])',
      [eager.id, people.map(({ id }) => id)],
    );
  await suspend(eager);
  await follow(crowd.slice(0, 100));
  await refuses(follow(crowd.slice(100)), 'rate_limited');
  assert.deepEqual(
    await market.sql('select id from notifications where actor_id = $1', [eager.id]),
    [],
  );
});
