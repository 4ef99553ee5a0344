import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import { createPerson } from '../test-app';
import type { Person } from '../test-deal';
import { call, startOutside } from './test-outside';

let backend: RunningBackend;
let outside: Awaited<ReturnType<typeof startOutside>>;
let seller: Person;

before(async () => {
  outside = await startOutside();
  process.env.AI_URL = process.env.GOOGLE_PLACES_URL = outside.url;
  process.env.GOOGLE_PLACES_KEY = 'places key';
  backend = await startBackend();
  seller = await createPerson(backend);
});
after(async () => {
  outside.close();
  await backend.close();
});

const photo = { image_base64: Buffer.from('photo').toString('base64'), mime_type: 'image/jpeg' };
const say = (content: string) => outside.answerWith({ choices: [{ message: { content } }] });

test('category suggestions name only what exists', async () => {
  const { rows } = await backend.db.query<{ id: number; category_id: number }>(
    'select id, category_id from subcategories where is_selectable order by id limit 1',
  );
  const { id, category_id } = rows[0]!;
  const places = [
    { subcategory: id, type: null },
    { subcategory: -5, type: 1 },
  ];
  say(`Sure! ${JSON.stringify({ places, confident: true })}`);
  const answer = await call(seller.app, 'suggest-category', photo);
  assert.equal(answer.confident, true);
  assert.equal(answer.suggestions.length, 1);
  assert.deepEqual(
    [answer.suggestions[0].category_id, answer.suggestions[0].item_type_id],
    [category_id, null],
  );
  say('I see a chair.');
  const unsure = await call(seller.app, 'suggest-category', photo);
  assert.deepEqual(unsure, { suggestions: [], confident: false });
});

test('a photo search keeps its words as the database writes them', async () => {
  say('{"words": ["Sillón", "Azul marino"], "subcategory": null}');
  const { search_id: id } = await call(seller.app, 'search-by-image', photo);
  const { rows } = await backend.db.query<{ words: string[] }>(
    'select words from private.image_searches where id = $1',
    [id],
  );
  assert.deepEqual(rows[0]!.words, ['sillon', 'azul', 'marino']);

  await backend.db.query(
    `insert into private.usage_log (user_id, kind) select $1, 'image_search' from generate_series(1, 29)`,
    [seller.id],
  );
  assert.equal(await call(seller.app, 'search-by-image', photo), 429);
});

test('a description arrives while it is written', async () => {
  const parts = ['Silla de ', 'madera\nIK', 'EA\nCómoda', ' y firme.'];
  const stream = parts
    .map((content) => `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`)
    .concat('data: [DONE]\n\n')
    .join('');
  outside.answerWith(stream);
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
  const hungUp = new Promise((resolve) => {
    outside.answer = (response) =>
      response
        .once('close', resolve)
        .write('data: {"choices": [{"delta": {"content": "Silla"}}]}\n\n');
  });
  const { data } = await seller.app.auth.getSession();
  const reader = new AbortController();
  const answer = await fetch(`${backend.url}/functions/v1/describe-listing`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${data.session!.access_token}` },
    body: JSON.stringify(photo),
    signal: reader.signal,
  });
  await answer.body!.getReader().read();
  reader.abort();
  await hungUp;
});

test('with a key, places come from the place service', async () => {
  const ask = (body: object) => call(seller.app, 'google-places', body);
  const shown = { placeId: 'p1', name: 'Perisur', address: 'Coyoacán' };
  const types = ['point_of_interest', 'shopping_mall'];
  const structuredFormat = { mainText: { text: 'Perisur' }, secondaryText: { text: 'Coyoacán' } };
  const location = { latitude: 19.3, longitude: -99.2 };
  const place = {
    id: 'p1',
    displayName: { text: 'Perisur' },
    formattedAddress: 'Coyoacán',
    types,
    location,
  };
  const suggestions = [{ ...shown, category: 'mall' }];

  outside.answerWith({
    suggestions: [{ placePrediction: { placeId: 'p1', types, structuredFormat } }],
  });
  assert.deepEqual(await ask({ action: 'autocomplete', query: 'peri', sessionToken: 't' }), {
    suggestions,
  });
  const { headers, body } = outside.asked.at(-1)!;
  assert.deepEqual(
    [headers['x-goog-api-key'], body.input, body.sessionToken],
    ['places key', 'peri', 't'],
  );

  outside.answerWith({ places: [place] });
  assert.deepEqual(await ask({ action: 'nearby', lat: 19, lng: -99, intent: 'safe_meetup' }), {
    suggestions,
  });
  assert.ok(outside.asked.at(-1)!.body.includedTypes.includes('police'));

  outside.answerWith(place);
  assert.deepEqual(await ask({ action: 'details', placeId: '../p1?x' }), {
    place: { provider: 'google', ...shown, lat: 19.3, lng: -99.2 },
  });
  assert.equal(outside.asked.at(-1)!.path, '/v1/places/..%2Fp1%3Fx?languageCode=es');
});

test('a provider that fails is never taken for an answer', async () => {
  outside.answer = (response) => response.writeHead(500).end();
  assert.equal(await call(seller.app, 'suggest-category', photo), 502);
  assert.equal(JSON.parse(await call(seller.app, 'describe-listing', photo)).type, 'error');
  assert.ok(
    (await call(seller.app, 'google-places', { action: 'nearby', lat: 19, lng: -99 })).error,
  );
});
