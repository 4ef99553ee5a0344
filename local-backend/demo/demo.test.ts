import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import sharp from 'sharp';

import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import type { Bucket } from '../storage/objects';
import { findObject, readObject } from '../storage/objects';
import { openApp, solveCaptcha } from '../test-app';
import { catchUp } from './catch-up';
import { DEMO_USERS } from './users';

const folder = mkdtempSync(join(tmpdir(), 'brivola-'));
let backend: RunningBackend;

before(async () => {
  backend = await startBackend({ folder, demo: true });
});

after(async () => {
  await backend.close();
  rmSync(folder, { recursive: true });
});

const column = async (query: string) =>
  (await backend.db.query<unknown[]>(query, [], { rowMode: 'array' })).rows.map(([value]) => value);

const count = async (rows: string) => Number(await column(`select count(*) from ${rows}`));

test('a marketplace all over the country, with something of everything', async () => {
  const atLeast = {
    profiles: 40,
    'profiles where avatar_url is not null': 35,
    'profiles where phone_verified_at is not null': 10,
    listings: 400,
    "listings where status = 'active' and private.distance_m(19.43, -99.13, lat, lng) < 25000": 120,
    '(select distinct state_name from listings join cities on cities.id = city_id) as states': 20,
    'listings where price_mxn = 0': 5,
    'listings where price_mxn > 1000000': 1,
    'listings where original_price_mxn > price_mxn': 20,
    'listings where char_length(title) > 75': 1,
    listing_favorites: 500,
    user_follows: 150,
    'listing_reviews where reply_body is not null': 3,
    'listing_reviews where followup_body is not null': 1,
    'listing_reviews where revealed_at is null': 1,
    listing_review_photos: 5,
    listing_review_tags: 50,
  };
  for (const [rows, least] of Object.entries(atLeast)) {
    assert.ok((await count(rows)) >= least, `fewer than ${least} ${rows}`);
  }

  const states = {
    'status from listings': 'active draft removed reserved sold',
    'status from listing_offers': 'accepted countered expired pending rejected withdrawn',
    'status from listing_handoffs': 'arranging awaiting_buyer cancelled completed',
    'kind from messages': 'handoff image listing location offer review text',
    'source from listing_reviews': 'auto member',
    "target_type from reports where status = 'open'": 'handoff listing message sale user',
    'status from private.appeals': 'denied granted open',
  };
  for (const [values, expected] of Object.entries(states)) {
    assert.equal((await column(`select distinct ${values} order by 1`)).join(' '), expected);
  }

  const emptyCategories = await column(`
    select slug from categories
    where not exists (select from listings where category_id = categories.id and status = 'active')`);
  assert.deepEqual(emptyCategories, []);
});

test('every photo that a row names is stored, in the size that the row tells', async () => {
  const { rows } = await backend.db.query<{ bucket: Bucket; path: string; size: string | null }>(`
    select 'listing-photos' as bucket, storage_path as path, width || 'x' || height as size from listing_photos
    union all select 'listing-photos', storage_path, width || 'x' || height from listing_review_photos
    union all select 'listing-photos', unnest(array[avatar_url, background_image_path]), null from profiles
    union all select 'chat-images', image_storage_path, image_width || 'x' || image_height from messages`);
  for (const { bucket, path, size } of rows.filter((row) => row.path)) {
    const stored = await findObject(backend, bucket, path);
    assert.ok(stored, `${path} is missing`);
    const { width, height } = await sharp(await readObject(backend, stored)).metadata();
    if (size) assert.equal(`${width}x${height}`, size);
  }
});

for (const { role, email, password } of DEMO_USERS) {
  test(`the ${role} logs in to a full life`, async () => {
    const app = openApp(backend);
    const options = { captchaToken: await solveCaptcha(backend) };
    const { data, error } = await app.auth.signInWithPassword({ email, password, options });
    assert.ifError(error);

    const { id } = data.user;
    const life = {
      listings: app.from('listings').select('id').eq('seller_id', id),
      favorites: app.from('listing_favorites').select('listing_id'),
      history: app.from('listing_view_history').select('listing_id'),
      'saved searches': app.from('saved_searches').select('id'),
      follows: app.from('user_follows').select('following_id'),
      'pending offers': app.from('listing_offers').select('id').eq('status', 'pending'),
      'open hand-offs': app.from('listing_handoffs').select('id').eq('status', 'arranging'),
      purchases: app.from('listing_sales').select('id').eq('buyer_id', id),
      sales: app.from('listing_sales').select('id').eq('seller_id', id),
      reviews: app.rpc('get_profile_reviews', { p_profile_id: id }),
      'unread notifications': app.from('notifications').select('id').is('read_at', null),
    };
    for (const [name, request] of Object.entries(life)) {
      assert.ok((await request.throwOnError()).data.length > 0, `no ${name}`);
    }
    const chats = await app.rpc('conversation_unread_counts').throwOnError();
    assert.ok(chats.data.some(({ unread }: { unread: number }) => unread > 0));
    assert.equal((await app.rpc('is_moderator')).data, role === 'moderator');
  });
}

test('a snapshot that is opened weeks later is as recent as on its first day', async () => {
  const times = async () => ({
    listing: await column('select extract(epoch from max(created_at))::float8 from listings'),
    offer: await column('select extract(epoch from max(expires_at))::float8 from listing_offers'),
    join: await column('select extract(epoch from min(created_at))::float8 from profiles'),
  });
  const pending =
    "listing_offers where status = 'pending' and expires_at > now() + interval '1 day'";
  assert.ok((await count(pending)) >= 5);
  assert.ok((await count("listings where created_at > now() - interval '1 day'")) >= 20);
  assert.equal(await count('messages where created_at > now()'), 0);

  const [earlier, notifications] = [await times(), await count('notifications')];
  await backend.db.exec(`update local_backend.demo set last_moment = now() - interval '720 hours'`);
  await catchUp(backend.db);

  for (const [name, time] of Object.entries(await times())) {
    const days = (Number(time) - Number(earlier[name as keyof typeof earlier])) / 86_400;
    assert.equal(Math.round(days), 30, name);
  }
  assert.equal(await count('notifications'), notifications);
});
