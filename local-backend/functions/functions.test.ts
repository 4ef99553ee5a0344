import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import { runInstall as findDeno } from 'deno/install_api.cjs';
import sharp from 'sharp';

import { PUBLISHABLE_KEY, SECRET_KEY } from '../http';
import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import { createPerson, openApp } from '../test-app';
import { completeDeal, type Person } from '../test-deal';
import { call } from './test-outside';

const folder = join(__dirname, '../../supabase/functions');

let backend: RunningBackend;
let seller: Person;
let buyer: Person;
let stranger: Person;
let listing: string;
let conversation: string;
let sale: string;

before(async () => {
  for (const name of ['AI_URL', 'GOOGLE_PLACES_KEY']) delete process.env[name];
  backend = await startBackend();
  ({
    seller,
    buyer,
    listingId: listing,
    conversationId: conversation,
    saleId: sale,
  } = await completeDeal(backend));
  stranger = await createPerson(backend);
});
after(() => backend.close());

const jpeg = Buffer.from('photo');

async function upload({ url }: { url: string }, photo: Uint8Array = jpeg) {
  const answer = await fetch(url, {
    method: 'PUT',
    headers: { 'Content-Type': 'image/jpeg', 'Cache-Control': 'public, max-age=31536000' },
    body: new Uint8Array(photo),
  });
  assert.ok(answer.ok);
}

const isStored = async (path: string) =>
  (await fetch(`${backend.url}/storage/v1/object/public/listing-photos/${path}`)).ok;

test('the functions pass the type check', () => {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  const sources = files.filter((file) => file.endsWith('.ts'));
  const flags = ['check', '--quiet', '--no-config', '--no-lock', '--no-remote'];
  execFileSync(findDeno(), [...flags, ...sources], { cwd: folder, stdio: 'inherit' });
});

test('every function lets browsers ask, and turns guests away', async () => {
  for (const name of readdirSync(folder).filter((each) => !/^[._]/.test(each))) {
    const wanted = 'authorization, apikey, x-client-info, content-type';
    const { ok, headers } = await fetch(`${backend.url}/functions/v1/${name}`, {
      method: 'OPTIONS',
      headers: { 'access-control-request-headers': wanted },
    });
    assert.deepEqual(
      [name, ok, headers.get('access-control-allow-headers'), await call(openApp(backend), name)],
      [name, true, wanted, 401],
    );
  }
  const huge = { size: 5, padding: 'x'.repeat(2_000_000) };
  assert.equal(await call(seller.app, 'sign-avatar-upload', huge), 413);
});

test('jobs take a secret key of either kind as their API key, and nothing else', async () => {
  const cases: [Record<string, string>, number][] = [
    [{ apikey: SECRET_KEY }, 200],
    [{ apikey: backend.serviceRoleKey }, 200],
    [{ apikey: PUBLISHABLE_KEY }, 401],
    [{ apikey: backend.anonKey }, 401],
    [{ apikey: `${SECRET_KEY}0` }, 401],
    [{ authorization: `Bearer ${SECRET_KEY}` }, 401],
    [{}, 401],
  ];
  for (const [index, [headers, expected]] of cases.entries()) {
    const address = `${backend.url}/functions/v1/sweep-media`;
    const { status } = await fetch(address, { method: 'POST', headers });
    assert.equal(status, expected, `case ${index}`);
  }
});

test('a project with only one kind of keys calls with that kind', () => {
  const headersWith = (env: object) => {
    const script = `import * as keys from './_shared/keys.ts';
      console.log(JSON.stringify([keys.serviceHeaders, keys.userHeaders('ana')]));`;
    const output = execFileSync(findDeno(), ['eval', '--no-config', '--no-lock', script], {
      cwd: folder,
      env: { ...process.env, ...env },
    });
    return JSON.parse(String(output)).map(
      ({ apikey, Authorization = 'none' }: Record<string, string>) => `${apikey}, ${Authorization}`,
    );
  };
  assert.deepEqual(
    headersWith({
      SUPABASE_SECRET_KEYS: '{"jobs":"sb_secret_1"}',
      SUPABASE_PUBLISHABLE_KEYS: '{"default":"sb_publishable_1"}',
    }),
    ['sb_secret_1, none', 'sb_publishable_1, Bearer ana'],
  );
  assert.deepEqual(
    headersWith({
      SUPABASE_SECRET_KEYS: '{}',
      SUPABASE_SERVICE_ROLE_KEY: 'service',
      SUPABASE_ANON_KEY: 'anon',
    }),
    ['service, Bearer service', 'anon, Bearer ana'],
  );
});

test('upload addresses are for people with a right to the place', async () => {
  const cases: [string, object, (Person | null)[], (Person | null)[]][] = [
    ['sign-photo-upload', { listing_id: listing, size: 5 }, [seller], [buyer, null]],
    ['sign-avatar-upload', { size: 5 }, [seller, buyer], [null]],
    ['sign-avatar-upload', { size: 5_242_880, kind: 'background' }, [seller], []],
    ['sign-avatar-upload', { size: 1_048_577 }, [], [seller]],
    [
      'sign-message-image-upload',
      { conversation_id: conversation, size: 5 },
      [seller, buyer],
      [stranger, null],
    ],
    ['sign-review-photo-upload', { sale_id: sale, size: 5 }, [seller, buyer], [stranger, null]],
  ];
  for (const [name, body, allowed, refused] of cases) {
    for (const person of allowed) {
      const answer = await call(person!.app, name, body);
      assert.ok(answer.path.includes(person!.id) && answer.url, name);
    }
    for (const person of refused) {
      const status = await call(person ? person.app : openApp(backend), name, body);
      assert.ok(status >= 400 && (person !== null || status === 401), `${name} ${status}`);
    }
  }
});

test('delete-media keeps what a row names and what belongs to others', async () => {
  const used = await call(seller.app, 'sign-photo-upload', { listing_id: listing, size: 5 });
  const unused = await call(seller.app, 'sign-photo-upload', { listing_id: listing, size: 5 });
  await upload(used);
  await upload(unused);
  await backend.db.query(
    `insert into listing_photos (listing_id, storage_path, sort_order) values ($1, $2, 0)`,
    [listing, used.path],
  );
  const request = { bucket: 'listing', paths: [used.path, unused.path] };
  assert.equal(await call(buyer.app, 'delete-media', request), 403);
  assert.equal(await call(seller.app, 'delete-media', { bucket: 'constructor', paths: [] }), 400);
  const sneaky = `avatar/${buyer.id}/../../${unused.path}`;
  const climbing = { bucket: 'listing', paths: [sneaky] };
  assert.equal(await call(buyer.app, 'delete-media', climbing), 403);
  assert.deepEqual(await call(seller.app, 'delete-media', request), { ok: true });
  assert.deepEqual([await isStored(used.path), await isStored(unused.path)], [true, false]);
  assert.deepEqual(await call(seller.app, 'delete-media', request), { ok: true }, 'repeatable');
});

test('the sweep takes old files that no row names', async () => {
  const old = await call(seller.app, 'sign-photo-upload', { listing_id: listing, size: 5 });
  const fresh = await call(seller.app, 'sign-photo-upload', { listing_id: listing, size: 5 });
  await upload(old);
  await upload(fresh);
  await backend.db.query(
    `update storage.objects set created_at = now() - interval '49 hours' where name <> $1`,
    [fresh.path],
  );
  assert.equal(await call(seller.app, 'sweep-media'), 401, 'not for people');
  const service = openApp(backend, backend.serviceRoleKey);
  assert.deepEqual(await call(service, 'sweep-media'), { deleted: 1 });
  assert.deepEqual([await isStored(old.path), await isStored(fresh.path)], [false, true]);
});

test('a file that no app could have sent goes, also one that a row names', async () => {
  await backend.db.query('delete from private.signed_uploads');
  const picture = (width: number, height: number) =>
    sharp({ create: { width, height, channels: 3, background: 'red' } });
  const plain = await picture(1600, 1200).jpeg().toBuffer();
  // A decoder passes over the filling, and would find the frame that comes after the second mark.
  const filled = Buffer.concat([plain.subarray(0, 2), Buffer.from([0xff]), plain.subarray(2)]);
  const cases: [string, Buffer, boolean][] = [
    ['a photo', plain, true],
    [
      'a progressive one with a profile',
      await picture(1200, 1600).jpeg({ progressive: true }).withMetadata().toBuffer(),
      true,
    ],
    ['too many pixels', await picture(16_500, 60).jpeg().toBuffer(), false],
    ['another format', await picture(100, 100).png().toBuffer(), false],
    ['a disguised frame', filled, false],
    ['nothing', Buffer.alloc(0), false],
  ];
  // A row whose file can't be read holds up no other.
  const lost = await call(seller.app, 'sign-photo-upload', { listing_id: listing, size: 5 });
  await backend.db.query(
    `insert into storage.objects (bucket_id, name) values ('listing-photos', $1)`,
    [lost.path],
  );
  const service = openApp(backend, backend.serviceRoleKey);
  const check = async () => (await call(service, 'check-uploads')).deleted;
  for (const [name, photo, isKept] of cases) {
    const address = await call(seller.app, 'sign-photo-upload', { listing_id: listing, size: 5 });
    await upload(address, photo);
    await backend.db.query(
      `insert into listing_photos (listing_id, storage_path, sort_order) values ($1, $2, 1)`,
      [listing, address.path],
    );
    assert.deepEqual([await check(), await isStored(address.path)], [isKept ? 0 : 1, isKept], name);
    if (isKept) continue;
    await upload(address, photo);
    assert.equal(await check(), 1, `${name}, sent to the same address again`);
  }
  const avatar = await call(seller.app, 'sign-avatar-upload', { size: 5 });
  await upload(avatar, Buffer.concat([plain, Buffer.alloc(1_048_576)]));
  assert.equal(await check(), 1, 'too many bytes for an avatar');
});

test('chat images open for the two who talk', async () => {
  const image = await call(buyer.app, 'sign-message-image-upload', {
    conversation_id: conversation,
    size: 5,
  });
  await upload(image);
  const foreign = `${randomUUID()}/${buyer.id}/${randomUUID()}.jpg`;
  const request = { conversation_id: conversation, paths: [image.path, foreign] };
  const { urls } = await call(seller.app, 'sign-message-image-download', request);
  assert.deepEqual(Object.keys(urls), [image.path]);
  assert.deepEqual(Buffer.from(await (await fetch(urls[image.path])).arrayBuffer()), jpeg);
  assert.equal(await call(stranger.app, 'sign-message-image-download', request), 403);
});

test('places come from the known ones without a key', async () => {
  const bias = { lat: 20.67, lng: -103.35 };
  const search = { action: 'autocomplete', query: 'plaza armas', sessionToken: 'x', bias };
  const { suggestions } = await call(seller.app, 'google-places', search);
  assert.match(suggestions[0].address, /Guadalajara/);
  const nearby = { action: 'nearby', lat: 19.4326, lng: -99.1332, intent: 'safe_meetup' };
  const safe = (await call(seller.app, 'google-places', nearby)).suggestions;
  assert.equal(safe[0].category, 'metro');
  assert.ok(safe.every((one: { category?: string }) => one.category));
  const details = { action: 'details', placeId: safe[0].placeId };
  const { place } = await call(seller.app, 'google-places', details);
  assert.deepEqual([place.provider, place.lat], ['google', 19.4326]);
  const unknown = { action: 'details', placeId: 'nowhere' };
  assert.ok((await call(seller.app, 'google-places', unknown)).error);
});

test('without a provider, the AI functions say that they found nothing', async () => {
  const photo = { image_base64: jpeg.toString('base64'), mime_type: 'image/jpeg' };
  assert.deepEqual(await call(seller.app, 'suggest-category', photo), {
    suggestions: [],
    confident: false,
  });
  assert.equal(JSON.parse(await call(seller.app, 'describe-listing', photo)).filled, false);
  assert.equal(await call(seller.app, 'search-by-image', photo), 503);
});

test('a deleted account takes all its files along, and a second call succeeds too', async () => {
  const avatar = await call(stranger.app, 'sign-avatar-upload', { size: 5 });
  await upload(avatar);
  const { error } = await stranger.app
    .from('profiles')
    .update({ avatar_url: avatar.path })
    .eq('id', stranger.id);
  assert.equal(error, null);
  await backend.db.query(
    `with own as (insert into listings (seller_id, status) values ($1, 'draft') returning id),
       photos as (
         insert into listing_photos (listing_id, storage_path, sort_order)
         select id, 'many/' || n, n from own, generate_series(1, 1001) n returning storage_path)
     insert into storage.objects (bucket_id, name) select 'listing-photos', storage_path from photos`,
    [stranger.id],
  );
  assert.deepEqual(await call(stranger.app, 'delete-account'), { ok: true });
  assert.equal(await isStored(avatar.path), false);
  const { rows } = await backend.db.query(
    `select name from storage.objects where name like 'many/%'`,
  );
  assert.deepEqual(rows, []);
  assert.deepEqual(await call(stranger.app, 'delete-account'), { ok: true });
  assert.equal(await call(openApp(backend), 'delete-account'), 401);
});
