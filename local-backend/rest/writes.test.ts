/*
 * Checks writes, procedure calls and refusals against one running backend, partly through the
 * client and partly with plain requests. The backend and its two people are shared, and rows stay
 * from one test to the next. The order therefore matters: the tokens inserted in the third test
 * are the two that the fourth expects to survive its delete. Nearly all requests are made as ana,
 * while beto mostly lends an id.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { signToken } from '../http';
import { startBackend, type RunningBackend } from '../start';
import { createPerson, openApp } from '../test-app';

type Person = Awaited<ReturnType<typeof createPerson>>;

let backend: RunningBackend;
let ana: Person;
let beto: Person;

before(async () => {
  backend = await startBackend();
  ana = await createPerson(backend);
  beto = await createPerson(backend);
});

after(() => backend.close());

test('writes answer their rows only when asked', async () => {
  const follow = { follower_id: ana.id, following_id: beto.id };
  // Without a select the client doesn't ask for rows, so the data is null although the row was
  // created.
  const insert = await ana.app.from('user_follows').insert(follow);
  assert.deepEqual([insert.status, insert.data], [201, null]);
  // The same pair breaks a unique constraint, which PostgreSQL reports as 23505 and the backend as
  // 409.
  const again = await ana.app.from('user_follows').insert(follow).select('following_id');
  assert.deepEqual([again.status, again.error?.code], [409, '23505']);

  // The text holds quotes, a comma and brackets, which must come back unchanged. The hint picks
  // the foreign key on follower_id, so the embed lists whom ana follows.
  const changed = await ana.app
    .from('profiles')
    .update({ bio: 'Vendo "de todo", (casi) nuevo' })
    .eq('id', ana.id)
    .select('bio, followed:user_follows!user_follows_follower_id_fkey(following_id)')
    .single();
  assert.deepEqual(changed.data, {
    bio: 'Vendo "de todo", (casi) nuevo',
    followed: [{ following_id: beto.id }],
  });

  // A function, so that each call sends a new request. The second finds nothing left and answers
  // an empty list, not an error.
  const removed = () => ana.app.from('user_follows').delete().match(follow).select('follower_id');
  assert.equal((await removed()).data?.length, 1);
  assert.deepEqual((await removed()).data, []);
});

test('an upsert changes what it sends and keeps the rest', async () => {
  const preferences = () => ana.app.from('push_preferences');
  // Names no conflict column, so the key of the table is used.
  await preferences().upsert({ user_id: ana.id, offers: false });
  // This sends messages alone. The value of offers remains from the first upsert, and reviews,
  // which neither call sent, has its default.
  const { data } = await preferences()
    .upsert({ user_id: ana.id, messages: false }, { onConflict: 'user_id' })
    .select('messages, offers, reviews')
    .single();
  assert.deepEqual(data, { messages: false, offers: false, reviews: true });
  // The row exists, so nothing is done and messages stays false although true was sent.
  await preferences().upsert({ user_id: ana.id, messages: true }, { ignoreDuplicates: true });
  assert.equal((await preferences().select('messages').single()).data?.messages, false);
});

test('rows with lists and documents, several at once', async () => {
  // The tokens contain the comma, quotes and braces that also serve as syntax in lists, to show
  // that they are kept as plain text.
  const tokens = ['a,b', '{"c"}'].map((token) => ({ user_id: ana.id, token, platform: 'android' }));
  const { data, error } = await ana.app.from('push_tokens').insert(tokens).select('token');
  assert.equal(error, null);
  assert.deepEqual(
    data?.map((row) => row.token),
    ['a,b', '{"c"}'],
  );
  // The first value must be read as one item. Split at its comma, it would match no token.
  const found = await ana.app.from('push_tokens').select('token').in('token', ['a,b', 'other']);
  assert.deepEqual(found.data, [{ token: 'a,b' }]);
  // A list column has to keep "one, two" as a single element.
  const dismissed = ['one, two', 'three'];
  const guidance = ana.app.from('guidance_dismissals').upsert({ user_id: ana.id, dismissed });
  assert.deepEqual((await guidance.select('dismissed').single()).data, { dismissed });
});

test('a write that meets the wrong number of rows is undone', async () => {
  // The second row carries the id of beto, which ana may not write, and the whole statement fails
  // with it.
  const { status, error } = await ana.app
    .from('push_preferences')
    .upsert([
      { user_id: ana.id, follows: false },
      { user_id: beto.id, follows: false },
    ])
    .select('user_id')
    .single();
  assert.deepEqual([status, error?.code], [403, '42501']);
  const none = await ana.app.from('profiles').select('id').eq('username', 'nobody').single();
  assert.deepEqual(
    [none.status, none.error?.code, none.error?.details],
    [406, 'PGRST116', 'The result contains 0 rows'],
  );
  // The filter matches both tokens but single() accepts exactly one row, so the request fails
  // after its delete has run. The count of 2 below shows that the delete was rolled back.
  const deleted = await ana.app
    .from('push_tokens')
    .delete()
    .eq('user_id', ana.id)
    .select()
    .single();
  assert.equal(deleted.error?.code, 'PGRST116');
  assert.equal((await ana.app.from('push_tokens').select('token')).data?.length, 2);
});

test('procedures answer nothing, a value, rows or none', async () => {
  // A procedure that returns nothing gives 204 and no body.
  const beat = await ana.app.rpc('heartbeat_user_presence', { p_client_id: ana.id });
  assert.deepEqual([beat.status, beat.data, beat.error], [204, null, null]);
  assert.equal((await ana.app.rpc('is_moderator')).data, false);
  const near = { p_lat: 19.43, p_lng: -99.13 };
  // This procedure returns a set, so the answer is a list even for one city. The same call by GET
  // must agree, and single() unwraps the row.
  const [city] = (await ana.app.rpc('nearest_city', near)).data;
  assert.deepEqual(Object.keys(city), ['id', 'name']);
  assert.deepEqual((await ana.app.rpc('nearest_city', near, { get: true })).data, [city]);
  assert.deepEqual((await ana.app.rpc('nearest_city', near).single()).data, city);
  // No row is a valid answer for maybeSingle(), so both data and error are null.
  const { data, error } = await ana.app.rpc('get_my_username_change_status').maybeSingle();
  assert.deepEqual([data, error], [null, null]);
  // The procedure itself rejects six topics, and its own message reaches the client with status
  // 400.
  const refused = await ana.app.rpc('replace_profile_interests', {
    p_topic_ids: [1, 2, 3, 4, 5, 6],
  });
  assert.deepEqual([refused.status, refused.error?.message], [400, 'invalid_input']);
  // One argument is missing, so no procedure fits and the call ends in 404 before it reaches the
  // database.
  const missing = await ana.app.rpc('nearest_city', { p_lat: 1 });
  assert.deepEqual([missing.status, missing.error?.code], [404, 'PGRST202']);
});

test('refusals carry the codes of the hosted project', async () => {
  // An exp of 1 is one second after the start of 1970, so this token is correctly signed but long
  // expired.
  const expired = signToken({ role: 'authenticated', sub: ana.id, exp: 1 }, backend.jwtSecret);
  const forged = signToken({ role: 'service_role' }, 'another secret');
  // The signature is valid here, so the refusal concerns the role alone. The cast gets a role past
  // the type that signToken doesn't allow.
  const asOwner = signToken({ role: 'postgres' as never }, backend.jwtSecret);
  // Closes one bracket more than it repeats, for the outer one: "and(" twice around x gives
  // "(and(and(x)))". The select case below slices that outer pair off.
  const nested = (opening: string, times: number, inner: string) =>
    `(${opening.repeat(times)}${inner}${')'.repeat(times + 1)}`;
  // Each case lists the path, the bearer key, the expected status and the expected code. The
  // "constructor" cases use a name that every plain object inherits, which must not pass for a
  // column, an operator or a direction. The two deeply nested cases must end in an ordinary parse
  // error.
  const cases: [path: string, key: string, status: number, code: string | undefined][] = [
    ['profiles?select=id', expired, 401, 'PGRST303'],
    ['profiles?select=id', forged, 401, 'PGRST301'],
    ['profiles?select=id', asOwner, 403, '42501'],
    ['user_presence?select=user_id', backend.anonKey, 401, '42501'],
    ['nothing?select=id', backend.anonKey, 404, 'PGRST205'],
    ['cities?select=nope', backend.anonKey, 400, '42703'],
    ['cities?id=eq.x', backend.anonKey, 400, '22P02'],
    ['cities?select=id,brands(id)', backend.anonKey, 400, 'PGRST200'],
    ['listings?select=id,profiles(id)', backend.anonKey, 300, 'PGRST201'],
    ['cities?select=id,"name"', backend.anonKey, 400, 'PGRST100'],
    ['cities?name"=eq.1', backend.anonKey, 400, '42703'],
    ['cities?order=id;drop', backend.anonKey, 400, '42703'],
    ['cities?order=id.desc;drop', backend.anonKey, 400, 'PGRST100'],
    ['cities?select=constructor', backend.anonKey, 400, '42703'],
    ['cities?id=is.constructor', backend.anonKey, 400, 'PGRST100'],
    ['cities?order=id.constructor', backend.anonKey, 400, 'PGRST100'],
    ['cities?id=constructor.1', backend.anonKey, 501, 'not_supported'],
    [`cities?or=${nested('and(', 3000, 'id.gt.1')}`, backend.anonKey, 400, 'PGRST100'],
    [
      `cities?select=${nested('listings(', 1500, 'id').slice(1, -1)}`,
      backend.anonKey,
      400,
      'PGRST100',
    ],
    ['%E0?select=id', backend.anonKey, 404, 'PGRST205'],
    ['cities?select=id::text', backend.anonKey, 501, 'not_supported'],
    ['cities?name=fts.oaxaca', backend.anonKey, 501, 'not_supported'],
  ];
  for (const [path, key, status, code] of cases) {
    const answer = await fetch(`${backend.url}/rest/v1/${path}`, {
      headers: { apikey: backend.anonKey, authorization: `Bearer ${key}` },
    });
    const body = (await answer.json()) as { code?: string };
    // The path stands on both sides so that a failed comparison shows which case it was.
    assert.deepEqual([path, answer.status, body.code], [path, status, code]);
  }
  const all = await ana.app.from('push_tokens').delete();
  assert.equal(all.error?.message, 'DELETE requires a WHERE clause');
  const guest = openApp(backend);
  // There are more than 1000 cities, so a read without a limit stops at the cap.
  assert.equal((await guest.from('cities').select('id')).data?.length, 1000);
});

test('JSON of any depth is refused like invalid JSON', async () => {
  // The body is put together as text, with 50,000 nested lists that are well-formed JSON. Depth
  // alone must lead to the same 400 and code as a body that can't be parsed.
  const events = '['.repeat(50_000) + ']'.repeat(50_000);
  const answer = await fetch(`${backend.url}/rest/v1/rpc/record_recommendation_events`, {
    method: 'POST',
    headers: { authorization: `Bearer ${backend.anonKey}`, 'content-type': 'application/json' },
    body: `{"p_session_id": "s", "p_request_id": "r", "p_events": ${events}}`,
  });
  assert.deepEqual([answer.status, (await answer.json()).code], [400, 'PGRST102']);
});
