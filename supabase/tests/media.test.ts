import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';
import { publish, save } from './selling';

type Use = [bucket: string, folder: string, name: (path: string) => Promise<unknown>];

let market: Market;
let owner: Person;
/** Every way in which a row comes to name a file. */
let uses: Use[];

before(async () => {
  market = await openMarket();
  owner = await market.person('Ana');
  const listingId = await publish(owner);
  const { saleId, conversationId } = await market.sale(await market.person('Beto'), owner);
  const photos = (storage_path: string) => [{ storage_path, sort_order: 0 }];
  const setProfile = (column: string) => (path: string) =>
    owner.rows(`update profiles set ${column} = $2 where id = $1`, [owner.id, path]);
  const rate = (path: string) =>
    owner.call('create_or_update_review', {
      p_sale_id: saleId,
      p_rating: 5,
      p_photos: photos(path),
    });
  const send = (path: string) =>
    owner.insert('messages', {
      conversation_id: conversationId,
      sender_id: owner.id,
      body: 'Imagen',
      kind: 'image',
      image_storage_path: path,
      image_width: 1,
      image_height: 1,
      image_size_bytes: 1,
    });
  uses = [
    [
      'listing-photos',
      `listing/${owner.id}/${listingId}`,
      (path) => save(owner, listingId, { photos: photos(path) }),
    ],
    ['listing-photos', `review/${owner.id}/${saleId}`, rate],
    ['listing-photos', `avatar/${owner.id}`, setProfile('avatar_url')],
    ['listing-photos', `cover/${owner.id}`, setProfile('background_image_path')],
    ['chat-images', `${conversationId}/${owner.id}`, send],
  ];
});
after(() => market.close());

const fileIn = (folder: string) => `${folder}/${crypto.randomUUID()}.jpg`;
const discard = (bucket: string, ...paths: string[]) =>
  market.server.call('svc_unreferenced_media', { p_bucket: bucket, p_paths: paths });

test('a file that a row names is never given up, and no row comes to name one that was', async () => {
  const named: string[] = [];
  for (const [bucket, folder, name] of uses) {
    const [kept, unused] = [fileIn(folder), fileIn(folder)];
    await market.store(bucket, kept, unused);
    await name(kept);
    assert.deepEqual(await discard(bucket, kept, unused, fileIn(folder)), [unused]);
    await refuses(name(unused), 'invalid_input');
    named.push(`${bucket} ${kept}`);
  }
  await refuses(discard('listing', 'x'), 'invalid_input');

  type StoredFile = { bucket: string; path: string };
  const files: StoredFile[] = await market.server.call('svc_account_media', {
    p_user_id: owner.id,
  });
  assert.deepEqual(files.map(({ bucket, path }) => `${bucket} ${path}`).sort(), named.sort());
  await market.sql(`update storage.objects set created_at = now() - interval '49 hours'`);
  const stale = await market.server.callRows('svc_stale_media', { p_limit: 100 });
  assert.equal(stale.length, uses.length);
  assert.ok(stale.every(({ bucket, path }) => !named.includes(`${bucket} ${path}`)));
});
