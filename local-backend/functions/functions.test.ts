import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { readdirSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import { FunctionsHttpError } from '@supabase/supabase-js';
import { runInstall as findDeno } from 'deno/install_api.cjs';

import { en } from '../../src/ui/i18n/en';
import { es } from '../../src/ui/i18n/es';
import pushTexts from '../../supabase/functions/send-push/texts.json';
import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import { createPerson, openApp } from '../test-app';

type App = ReturnType<typeof openApp>;
type Person = Awaited<ReturnType<typeof createPerson>>;

let backend: RunningBackend;
let seller: Person;
let buyer: Person;
let stranger: Person;
let listing: string;
let conversation: string;

const UNFINISHED = '…';

/** Stands in for the AI provider and the push relay; answers what the test put here. */
const outside = createServer(async (request, response) => {
  let body = '';
  for await (const chunk of request) body += chunk;
  asked.push({ path: request.url!, body: JSON.parse(body) });
  const answer = answers[request.url!]!;
  if (answer.endsWith(UNFINISHED)) {
    response.write(answer);
    response.once('close', () => outside.emit('hung up'));
  } else {
    response.end(answer);
  }
});
const asked: { path: string; body: any }[] = [];
const answers: Record<string, string> = {};

before(async () => {
  await new Promise<void>((resolve) => outside.listen(0, '127.0.0.1', resolve));
  const address = `http://127.0.0.1:${(outside.address() as AddressInfo).port}`;
  process.env.AI_URL = `${address}/ai`;
  process.env.PUSH_URL = `${address}/push`;
  backend = await startBackend();
  [seller, buyer, stranger] = [
    await createPerson(backend),
    await createPerson(backend),
    await createPerson(backend),
  ];
  listing = randomUUID();
  conversation = randomUUID();
  await backend.db.query(`insert into listings (id, seller_id) values ($1, $2)`, [
    listing,
    seller.id,
  ]);
  await backend.db.query(
    `insert into conversations (id, listing_id, buyer_id, seller_id) values ($1, $2, $3, $4)`,
    [conversation, listing, buyer.id, seller.id],
  );
});
after(async () => {
  await backend.close();
  outside.close();
});

async function call(app: App, name: string, body?: object): Promise<any> {
  const { data, error } = await app.functions.invoke(name, { body });
  if (error instanceof FunctionsHttpError) return error.context.status;
  if (error) throw error;
  return data;
}

const jpeg = Buffer.from('photo');

async function upload({ url }: { url: string }) {
  const answer = await fetch(url, {
    method: 'PUT',
    headers: { 'Content-Type': 'image/jpeg', 'Cache-Control': 'public, max-age=31536000' },
    body: jpeg,
  });
  assert.ok(answer.ok);
}

const isStored = async (path: string) =>
  (await fetch(`${backend.url}/storage/v1/object/public/listing-photos/${path}`)).ok;

test('the functions pass the type check', () => {
  const folder = join(__dirname, '../../supabase/functions');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  const sources = files.filter((file) => file.endsWith('.ts'));
  const flags = ['check', '--quiet', '--no-config', '--no-lock', '--no-remote'];
  execFileSync(findDeno(), [...flags, ...sources], { cwd: folder, stdio: 'inherit' });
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
    ['sign-review-photo-upload', { sale_id: randomUUID(), size: 5 }, [], [seller, null]],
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

const photo = { image_base64: jpeg.toString('base64'), mime_type: 'image/jpeg' };
const answerWith = (content: string) => JSON.stringify({ choices: [{ message: { content } }] });

test('category suggestions name only what exists', async () => {
  const { rows } = await backend.db.query<{ id: number; category_id: number }>(
    'select id, category_id from subcategories where is_selectable order by id limit 1',
  );
  const { id, category_id } = rows[0]!;
  const places = [
    { subcategory: id, type: null },
    { subcategory: -5, type: 1 },
  ];
  answers['/ai'] = answerWith(`Sure! ${JSON.stringify({ places, confident: true })}`);
  const answer = await call(seller.app, 'suggest-category', photo);
  assert.equal(answer.confident, true);
  assert.equal(answer.suggestions.length, 1);
  assert.deepEqual(
    [answer.suggestions[0].category_id, answer.suggestions[0].item_type_id],
    [category_id, null],
  );
  answers['/ai'] = answerWith('I see a chair.');
  const unsure = await call(seller.app, 'suggest-category', photo);
  assert.deepEqual(unsure, { suggestions: [], confident: false });
});

test('a photo search keeps its words as the database writes them', async () => {
  answers['/ai'] = answerWith('{"words": ["Sillón", "Azul marino"], "subcategory": null}');
  const { search_id: id } = await call(buyer.app, 'search-by-image', photo);
  const { rows } = await backend.db.query<{ words: string[] }>(
    'select words from private.image_searches where id = $1',
    [id],
  );
  assert.deepEqual(rows[0]!.words, ['sillon', 'azul', 'marino']);
});

test('a description arrives while it is written', async () => {
  const parts = ['Silla de ', 'madera\nIK', 'EA\nCómoda', ' y firme.'];
  answers['/ai'] = parts
    .map((content) => `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`)
    .concat('data: [DONE]\n\n')
    .join('');
  const { data } = await seller.app.auth.getSession();
  const answer = await fetch(`${backend.url}/functions/v1/describe-listing`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${data.session!.access_token}` },
    body: JSON.stringify(photo),
  });
  const lines = (await answer.text()).trim().split('\n');
  const written = lines.map((line) => JSON.parse(line));
  assert.equal(written[0].title, 'Silla de');
  assert.deepEqual(written.at(-1), {
    type: 'final',
    filled: true,
    title_es: 'Silla de madera',
    description_es: 'Cómoda y firme.',
    brand: 'IKEA',
  });
});

test('the provider stops writing when nobody reads on', async () => {
  answers['/ai'] = `data: {"choices": [{"delta": {"content": "Silla"}}]}\n\n${UNFINISHED}`;
  const { data } = await seller.app.auth.getSession();
  const reader = new AbortController();
  const answer = await fetch(`${backend.url}/functions/v1/describe-listing`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${data.session!.access_token}` },
    body: JSON.stringify(photo),
    signal: reader.signal,
  });
  await answer.body!.getReader().read();
  const hungUp = once(outside, 'hung up');
  reader.abort();
  await hungUp;
});

test("push texts are the app's own", () => {
  for (const [language, table] of Object.entries({ es, en })) {
    const own: Record<string, string> = pushTexts[language as 'es' | 'en'];
    const expected = Object.entries(table).filter(([key]) => key in own);
    assert.deepEqual(own, Object.fromEntries(expected));
  }
});

test('pushes go to every device, and devices that are gone are forgotten', async () => {
  const save = (token: string) =>
    buyer.app.from('push_tokens').insert({ user_id: buyer.id, token, platform: 'android' });
  assert.equal((await save('old phone')).error, null);
  assert.equal((await save('new phone')).error, null);
  const message = {
    conversation_id: conversation,
    sender_id: seller.id,
    body: 'Hola',
    kind: 'text',
  };
  assert.equal((await seller.app.from('messages').insert(message)).error, null);
  answers['/push'] = JSON.stringify({
    data: [{ status: 'error', details: { error: 'DeviceNotRegistered' } }, { status: 'ok' }],
  });
  assert.equal(await call(seller.app, 'send-push'), 401, 'not for people');
  const service = openApp(backend, backend.serviceRoleKey);
  assert.deepEqual(await call(service, 'send-push'), { sent: 1 });
  const [first, second] = asked.find(({ path }) => path === '/push')!.body;
  assert.deepEqual([first.to, second.to], ['old phone', 'new phone']);
  assert.equal(first.body, 'Hola');
  assert.equal(first.data.conversationId, conversation);
  assert.equal(first.data.type, undefined);
  const { data } = await buyer.app.from('push_tokens').select('token');
  assert.deepEqual(data, [{ token: 'new phone' }]);
  assert.deepEqual(await call(service, 'send-push'), { sent: 0 });
});

test('a deleted account takes its files along, and a second call succeeds too', async () => {
  const avatar = await call(stranger.app, 'sign-avatar-upload', { size: 5 });
  await upload(avatar);
  const { error } = await stranger.app
    .from('profiles')
    .update({ avatar_url: avatar.path })
    .eq('id', stranger.id);
  assert.equal(error, null);
  assert.deepEqual(await call(stranger.app, 'delete-account'), { ok: true });
  assert.equal(await isStored(avatar.path), false);
  assert.deepEqual(await call(stranger.app, 'delete-account'), { ok: true });
  assert.equal(await call(openApp(backend), 'delete-account'), 401);
});
