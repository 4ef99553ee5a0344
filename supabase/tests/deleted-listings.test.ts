import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, type Market, type Person } from './market';
import { photoOf, publish, save, startDraft } from './selling';

let market: Market;
let seller: Person;
let buyer: Person;

before(async () => {
  market = await openMarket();
  seller = await market.person('Ana');
  buyer = await market.person('Beto');
});
after(() => market.close());

const deleteListings = (...ids: string[]) =>
  seller.rows(`update listings set status = 'deleted' where id = any ($1)`, [ids]);

async function savedDraft() {
  const id = await startDraft(seller);
  await save(seller, id, { input: { draft_values: { title: 'Diario' } }, activate: false });
  return id;
}

test('of deleted listings, moderators read only those that had been published', async () => {
  const moderator = await market.person('Mona', { moderates: true });
  const [draft, published] = [await savedDraft(), await publish(seller)];
  await deleteListings(draft, published);
  assert.deepEqual(await moderator.rows('select id from listings'), [{ id: published }]);
  assert.deepEqual(await moderator.rows('select listing_id from listing_photos'), [
    { listing_id: published },
  ]);
});

test('thirty days after the deletion only what others still need is kept', async () => {
  const { listingId: sold } = await market.sale(seller, buyer);
  await save(seller, sold, { photos: [photoOf(seller, sold, 0), photoOf(seller, sold, 1)] });
  const [draft, plain, reported, recent] = [
    await savedDraft(),
    await publish(seller),
    await publish(seller),
    await publish(seller),
  ];
  await buyer.insert('reports', {
    reporter_id: buyer.id,
    target_type: 'listing',
    target_id: reported,
    reason: 'scam',
  });
  await deleteListings(draft, plain, sold, reported, recent);
  await market.sql(
    `update listings set deleted_at = deleted_at - make_interval(days => case id when $1 then 29 else 31 end)`,
    [recent],
  );

  await market.sql('select private.prune()');

  const kept = async (id: string) =>
    (
      await market.sql(
        `select array(select sort_order from listing_photos where listing_id = $1) as photos,
           (select count(*)::int from listing_meetup_places where listing_id = $1) as places
         from listings where id = $1`,
        [id],
      )
    )[0];
  assert.equal(await kept(draft), undefined);
  assert.deepEqual(await kept(plain), { photos: [], places: 0 });
  assert.deepEqual(await kept(sold), { photos: [0], places: 0 });
  assert.deepEqual(await kept(reported), { photos: [0], places: 1 });
  assert.deepEqual(await kept(recent), { photos: [0], places: 1 });
});
