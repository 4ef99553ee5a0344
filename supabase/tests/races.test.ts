import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';

import { openMarket, preferOrdinaryPostgres, type Market, type Person } from './market';
import { photoOf, publish, save, startDraft } from './selling';

// The embedded database takes one transaction after the other; only a real server lets them meet.
describe('people who act at the same moment', () => {
  let market: Market;
  let seller: Person;
  let beto: Person;
  let carla: Person;

  before(async () => {
    preferOrdinaryPostgres();
    market = await openMarket();
    [seller, beto, carla] = [
      await market.person('Ana'),
      await market.person('Beto'),
      await market.person('Carla'),
    ];
  });
  after(() => market?.close());

  /** Plays the scene ten times; each time all attempts start together. */
  async function race(scene: () => Promise<(() => Promise<unknown>)[]>, outcomes: string[]) {
    for (let round = 0; round < 10; round += 1) {
      await market.sql('delete from private.usage_log');
      const attempts = await scene();
      const results = await Promise.allSettled(attempts.map((attempt) => attempt()));
      const said = results.map((r) => (r.status === 'fulfilled' ? 'done' : r.reason.message));
      assert.deepEqual(said.sort(), outcomes);
    }
  }
  const offer = (buyer: Person, listingId: string) =>
    buyer.call('make_offer', { p_listing_id: listingId, p_amount_mxn: 400 });
  const accept = (by: Person, offerId: string) => () =>
    by.call('respond_to_offer', { p_offer_id: offerId, p_accept: true });

  test('one of two buyers gets the item', () =>
    race(async () => {
      const listingId = await market.listing(seller);
      const offers = [];
      for (const buyer of [beto, carla]) {
        const chat = await offer(buyer, listingId);
        const { id } = await market.pendingOffer(chat);
        await seller.call('counter_offer', { p_offer_id: id, p_amount_mxn: 450 });
        offers.push(accept(buyer, (await market.pendingOffer(chat)).id));
      }
      return offers;
    }, ['done', 'listing_is_not_active']));

  test('an offer is accepted or withdrawn', () =>
    race(async () => {
      const { id } = await market.pendingOffer(await offer(beto, await market.listing(seller)));
      return [accept(seller, id), () => beto.call('withdraw_offer', { p_offer_id: id })];
    }, ['done', 'offer_already_resolved']));

  test('a hand-off is delivered or cancelled, and confirmed once', async () => {
    const handoff = async () => {
      const chat = await offer(beto, await market.listing(seller));
      return { p_handoff_id: await market.acceptOffer(seller, chat) };
    };
    await race(async () => {
      const open = await handoff();
      return [
        () => seller.call('mark_handoff_delivered', open),
        () => beto.call('cancel_handoff', open),
      ];
    }, ['done', 'wrong_state']);
    await race(async () => {
      const open = await handoff();
      await seller.call('mark_handoff_delivered', open);
      const confirm = () => beto.call('confirm_handoff_received', open);
      return [confirm, confirm];
    }, ['done', 'wrong_state']);
  });

  test('two first reviews reveal each other', async () => {
    await race(async () => {
      const { saleId } = await market.sale(seller, beto);
      return [seller, beto].map(
        (by) => () => by.call('create_or_update_review', { p_sale_id: saleId, p_rating: 5 }),
      );
    }, ['done', 'done']);
    assert.deepEqual(
      await market.sql('select id from listing_reviews where revealed_at is null'),
      [],
    );
  });

  test('a chat starts once, an offer stands once', () =>
    race(async () => {
      const listingId = await market.listing(seller);
      return [() => offer(carla, listingId), () => offer(carla, listingId)];
    }, ['done', 'offer_already_pending']));

  test('the last free place for a saved search is taken once', () =>
    race(async () => {
      await market.sql('delete from saved_searches');
      await market.sql(
        `insert into saved_searches (user_id, label, notify) select $1, 'x', true from generate_series(1, 19)`,
        [beto.id],
      );
      const save = () =>
        beto.insert('saved_searches', { user_id: beto.id, label: 'x', notify: true });
      return [save, save];
    }, ['done', 'saved_search_limit']));

  test('two people follow each other, and a block leaves no follow behind', async () => {
    const follow = (by: Person, whom: Person) => () =>
      by.insert('user_follows', { follower_id: by.id, following_id: whom.id });
    const counts = () =>
      market.sql('select follower_count, following_count from profiles where id = any ($1)', [
        [beto.id, carla.id],
      ]);
    await race(async () => {
      await market.sql('delete from user_follows');
      return [follow(beto, carla), follow(carla, beto)];
    }, ['done', 'done']);
    assert.deepEqual(await counts(), Array(2).fill({ follower_count: 1, following_count: 1 }));

    for (let round = 0; round < 10; round += 1) {
      await market.sql('delete from user_follows');
      await market.sql('delete from blocked_users');
      const block = beto.insert('blocked_users', { blocker_id: beto.id, blocked_id: carla.id });
      await Promise.allSettled([follow(carla, beto)(), block]);
      assert.deepEqual(await counts(), Array(2).fill({ follower_count: 0, following_count: 0 }));
    }
    await market.sql('delete from blocked_users');
  });

  test('two people follow the same others, each in their own order', async () => {
    const others: Person[] = [];
    for (let index = 0; index < 50; index += 1) others.push(await market.person(`Dora${index}`));
    const followAll = (by: Person, whom: Person[]) => () =>
      by.rows(
        'insert into user_follows (follower_id, following_id) select $1, unnest($2::uuid[])',
        [by.id, whom.map(({ id }) => id)],
      );
    await race(async () => {
      await market.sql('delete from user_follows');
      return [followAll(beto, others), followAll(carla, others.toReversed())];
    }, ['done', 'done']);
  });

  test('two new listings that one search finds make one notice', async () => {
    await race(async () => {
      await market.sql('delete from notifications');
      await market.sql('delete from saved_searches');
      await beto.insert('saved_searches', { user_id: beto.id, label: 'x', notify: true });
      const drafts = [await startDraft(seller), await startDraft(carla)] as const;
      return [() => save(seller, drafts[0]), () => save(carla, drafts[1])];
    }, ['done', 'done']);
    const notices = await market.news(beto);
    assert.deepEqual(
      notices.map((notice) => notice.params.count),
      [2],
    );
  });

  test('a new listing does not wait for who is just reading the notices', async () => {
    await market.sql('delete from notifications');
    await market.sql('delete from saved_searches');
    await beto.insert('saved_searches', { user_id: beto.id, label: 'x', notify: true });
    await publish(seller);
    let outcome = '';
    await market.db.transaction(async (tx) => {
      await tx.query('update notifications set read_at = now()');
      const published = publish(carla).then(() => 'published');
      outcome = await Promise.race([published, setTimeout(10_000, 'held up')]);
    });
    assert.equal(outcome, 'published');
    assert.equal((await market.news(beto)).length, 2);
  });

  test('news of a listing reach each person once, while its seller changes the price', async () => {
    await market.sql('delete from private.usage_log');
    const fans = await market.sql(
      `insert into auth.users (email, raw_user_meta_data)
       select 'fan' || n || '@example.com', '{"full_name": "Fan"}' from generate_series(1, 120) as n
       returning id`,
    );
    const crowd = fans.map(({ id }) => id);
    await market.sql('insert into user_follows select unnest($1::uuid[]), $2', [crowd, carla.id]);
    const id = await publish(carla);
    await market.sql('insert into listing_favorites select unnest($1::uuid[]), $2', [crowd, id]);

    const tell = () => market.sql('select private.tell_listing_news()');
    for (const price_mxn of [400, 450, 300, 350, 200]) {
      const change = () => save(carla, id, { input: { price_mxn } });
      await Promise.all([tell(), change(), tell(), tell()]);
    }
    while ((await market.sql('select from private.listing_news')).length) await tell();
    const told = await market.sql(
      `select type, params ->> 'amount' as price, count(*)::int, count(distinct user_id)::int as people
       from notifications where user_id = any ($1) group by 1, 2 order by 1`,
      [crowd],
    );
    assert.deepEqual(told, [
      { type: 'listing_published', price: null, count: 120, people: 120 },
      { type: 'price_drop', price: '200', count: 120, people: 120 },
    ]);
  });

  test('a photo is saved or discarded, never both', async () => {
    const listingId = await publish(seller);
    for (let round = 0; round < 30; round += 1) {
      const photo = photoOf(seller, listingId);
      await market.store('listing-photos', photo.storage_path);
      const files = { p_bucket: 'listing-photos', p_paths: [photo.storage_path] };
      const [isSaved, discarded] = await Promise.all([
        save(seller, listingId, { photos: [photo] }).then(Boolean, () => false),
        setTimeout(round % 6).then(() => market.server.call('svc_unreferenced_media', files)),
      ]);
      assert.equal(discarded.length, isSaved ? 0 : 1);
    }
  });

  test('a push is claimed by one sender', async () => {
    await beto.insert('push_tokens', { user_id: beto.id, token: 'phone', platform: 'android' });
    for (let round = 0; round < 10; round += 1) {
      await market.sql('delete from private.push_outbox');
      await market.sql(
        `select private.notify(id, 'account_suspended', null, null, null, null, null)
         from unnest($1::uuid[]) id, generate_series(1, 20)`,
        [[seller.id, beto.id]],
      );
      const claim = () => market.server.callRows('svc_claim_pushes', { p_limit: 20 });
      const claimed = (await Promise.all([claim(), claim(), claim()])).flat().map(({ id }) => id);
      assert.deepEqual([claimed.length, new Set(claimed).size], [20, 20]);
    }
  });

  test('an account is deleted whatever the others are doing with it', async () => {
    const missingRow =
      /^(not_offer_participant|not_allowed|listing_is_not_active)$|foreign key|row-level/;
    for (let round = 0; round < 40; round += 1) {
      await market.sql('delete from private.usage_log');
      const leaver = await market.person(`Vera${round}`);
      await leaver.insert('user_follows', { follower_id: leaver.id, following_id: seller.id });
      const chat = await offer(leaver, await market.listing(seller));
      const { id: offerId } = await market.pendingOffer(chat);
      const [theirs, draft] = [await market.listing(leaver), await startDraft(seller)];
      const message = { conversation_id: chat, sender_id: seller.id, kind: 'text', body: 'Hola' };

      const [deletion, publication, ...others] = await Promise.allSettled([
        setTimeout(round % 8).then(async () => {
          const all = { p_user_id: leaver.id, p_kept: 0 };
          if (round % 2) while (await market.server.call('svc_clear_account', all));
          await market.sql('delete from auth.users where id = $1', [leaver.id]);
        }),
        save(seller, draft),
        accept(seller, offerId)(),
        seller.insert('messages', message),
        offer(beto, theirs),
        carla.insert('listing_favorites', { user_id: carla.id, listing_id: theirs }),
      ]);
      for (const result of [deletion, publication]) {
        if (result.status === 'rejected') throw result.reason;
      }
      for (const result of others) {
        if (result.status === 'rejected') assert.match(result.reason.message, missingRow);
      }
    }
  });

  test('a deletion that waits for a long write holds nobody else up', async () => {
    const leaver = await market.person('Wanda');
    const message = {
      conversation_id: await offer(beto, await market.listing(seller)),
      sender_id: beto.id,
      kind: 'text',
      body: 'Hola',
    };
    let deletion: Promise<unknown> | undefined;
    let outcome = '';
    await market.db.transaction(async (tx) => {
      await tx.query('select private.wait_for_account_deletion()');
      deletion = market.sql('delete from auth.users where id = $1', [leaver.id]);
      while (!(await market.sql('select from pg_locks where not granted')).length) {
        await setTimeout(5);
      }
      const sent = beto.insert('messages', message).then(() => 'sent');
      outcome = await Promise.race([sent, setTimeout(10_000, 'held up')]);
    });
    await deletion;
    assert.equal(outcome, 'sent');
  });

  test('one of two moderators decides an appeal', async () => {
    const moderators = [
      await market.person('Mona', { moderates: true }),
      await market.person('Nico', { moderates: true }),
    ];
    await race(async () => {
      const listingId = await market.listing(seller);
      await moderators[0]!.call('moderate_remove_listing', { p_listing_id: listingId });
      const subject = { p_subject_type: 'listing', p_subject_id: listingId };
      await seller.call('submit_appeal', { ...subject, p_body: 'Fue un error' });
      const [{ id }] = await market.sql(`select id from private.appeals where status = 'open'`);
      return moderators.map(
        (by, index) => () => by.call('resolve_appeal', { p_appeal_id: id, p_granted: index === 0 }),
      );
    }, ['done', 'wrong_state']);
  });

  test('a suspension is lifted while its appeal is sent or decided', async () => {
    const [mona, nico] = [
      await market.person('Mona2', { moderates: true }),
      await market.person('Nico2', { moderates: true }),
    ];
    const suspend = (by: Person, isSuspended: boolean) =>
      by.call('moderate_set_user_suspension', { p_user_id: beto.id, p_suspended: isSuspended });
    const appeal = () =>
      beto.call('submit_appeal', { p_subject_type: 'suspension', p_body: 'Fue un error' });
    const openAppeals = () =>
      market.sql(`select id from private.appeals where status = 'open' and user_id = $1`, [
        beto.id,
      ]);
    for (let round = 0; round < 20; round += 1) {
      await market.sql('delete from private.usage_log');
      await market.sql('delete from notifications');
      await suspend(mona, true);
      const isSent = round % 2 === 0;
      if (isSent) await appeal();
      const [open] = await openAppeals();
      const [lifted, other] = await Promise.allSettled([
        suspend(mona, false),
        isSent ? nico.call('resolve_appeal', { p_appeal_id: open.id, p_granted: false }) : appeal(),
      ]);
      if (lifted.status === 'rejected') throw lifted.reason;
      if (other.status === 'rejected') assert.equal(other.reason.message, 'wrong_state');
      assert.deepEqual(await openAppeals(), []);
      const told = (await market.news(beto)).filter(({ type }) => type === 'appeal_resolved');
      assert.equal(told.length, isSent || other.status === 'fulfilled' ? 1 : 0);
    }
  });
});
