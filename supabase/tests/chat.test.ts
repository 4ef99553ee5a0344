import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';

let market: Market;
let seller: Person;
let buyer: Person;
let stranger: Person;
let moderator: Person;
let listingId: string;
let chat: string;

before(async () => {
  market = await openMarket();
  seller = await market.person('Ana');
  buyer = await market.person('Beto');
  stranger = await market.person('Carla');
  moderator = await market.person('Mona', { moderates: true });
  listingId = await market.listing(seller);
  chat = await buyer.call('get_or_create_conversation', { p_listing_id: listingId });
});
after(() => market.close());

const say = (person: Person, body = 'Hola', conversation = chat) =>
  person.insert('messages', {
    conversation_id: conversation,
    sender_id: person.id,
    body,
    kind: 'text',
  });
const unread = async (person: Person) =>
  Object.fromEntries(
    (await person.callRows('conversation_unread_counts')).map((row) => [
      row.conversation_id,
      row.unread,
    ]),
  );

test('a chat is found again, whatever became of its listing, and new ones need an active listing', async () => {
  const open = (person: Person, id: string) =>
    person.call('get_or_create_conversation', { p_listing_id: id });
  assert.equal(await open(buyer, listingId), chat);
  await refuses(open(seller, listingId), 'not_allowed');
  await refuses(open(buyer, crypto.randomUUID()), 'listing_is_not_active');

  const other = await market.listing(seller);
  const [one, two] = await Promise.all([open(stranger, other), open(stranger, other)]);
  assert.equal(one, two);
  const [{ want_count }] = await market.sql('select want_count from listings where id = $1', [
    other,
  ]);
  assert.equal(want_count, 1);

  await seller.rows(`update listings set status = 'deleted' where id = $1`, [other]);
  assert.equal(await open(stranger, other), one);
  await refuses(open(buyer, other), 'listing_is_not_active');
});

test('only the two parties read a chat', async () => {
  await say(buyer);
  for (const [person, count] of [
    [buyer, 1],
    [seller, 1],
    [stranger, 0],
    [moderator, 0],
  ] as const) {
    assert.equal(
      (await person.rows('select id from conversations where id = $1', [chat])).length,
      count,
    );
    assert.equal(
      (await person.rows('select id from messages where conversation_id = $1', [chat])).length,
      count,
    );
  }
  await refuses(market.guest.rows('select id from messages'), /permission denied/);
  await refuses(
    buyer.rows('select seller_first_reply_seconds from conversations'),
    /permission denied/,
  );
});

test('forged messages are refused', async () => {
  const image = {
    image_storage_path: `${chat}/${buyer.id}/${crypto.randomUUID()}.jpg`,
    image_width: 10,
    image_height: 10,
    image_size_bytes: 100,
  };
  const place = { location_lat: 17, location_lng: -96, location_label: 'Zócalo' };
  const cases: [string | RegExp, Record<string, unknown>][] = [
    ['not_allowed', { sender_id: seller.id }],
    ['not_allowed', { conversation_id: crypto.randomUUID() }],
    [/permission denied/, { created_at: '2020-01-01' }],
    [/permission denied/, { kind: 'offer', offer_event: 'accepted' }],
    [/permission denied/, { handoff_event: 'confirmed' }],
    ['invalid_input', { kind: 'offer' }],
    ['invalid_input', { kind: 'review' }],
    ['invalid_input', { kind: 'shout' }],
    ['invalid_input', { body: ' \n ' }],
    ['invalid_input', { body: 'x'.repeat(1001) }],
    ['invalid_input', { location_lat: 1 }],
    ['invalid_input', { kind: 'listing' }],
    ['invalid_input', { kind: 'listing', shared_listing_id: listingId, ...place }],
    ['invalid_input', { kind: 'location', location_label: 'Zócalo' }],
    ['invalid_input', { kind: 'location', ...place, location_lat: 91 }],
    ['invalid_input', { kind: 'location', ...place, location_lng: 'NaN' }],
    ['invalid_input', { kind: 'image', ...image, image_width: 0 }],
    ['invalid_input', { kind: 'image', ...image, image_size_bytes: null }],
    [
      'invalid_input',
      {
        kind: 'image',
        ...image,
        image_storage_path: image.image_storage_path.replace(buyer.id, seller.id),
      },
    ],
    [
      'invalid_input',
      { kind: 'image', ...image, image_storage_path: `${chat}/${buyer.id}/../x.jpg` },
    ],
  ];
  const text = { conversation_id: chat, sender_id: buyer.id, body: 'Hola', kind: 'text' };
  for (const [message, change] of cases) {
    await refuses(buyer.insert('messages', { ...text, ...change }), message);
  }
  await refuses(stranger.insert('messages', { ...text, sender_id: stranger.id }), 'not_allowed');
  for (const change of [
    { kind: 'image', ...image },
    { kind: 'location', ...place },
    { kind: 'listing', shared_listing_id: listingId },
  ]) {
    await buyer.insert('messages', { ...text, ...change });
  }
});

test('unread counts follow what each side has read', async () => {
  const owner = await market.person('Dora');
  const asker = await market.person('Eva');
  const id = await market.listing(owner);
  const conversation = await asker.call('get_or_create_conversation', { p_listing_id: id });
  assert.deepEqual(await unread(asker), { [conversation]: 0 });

  await say(asker, '¿Sigue disponible?', conversation);
  await say(asker, '¿Hola?', conversation);
  assert.deepEqual(
    [await unread(owner), await unread(asker)],
    [{ [conversation]: 2 }, { [conversation]: 0 }],
  );

  // Writing from elsewhere, without having seen the questions, leaves them unread.
  await say(owner, 'Mira esto', conversation);
  assert.deepEqual(
    [await unread(owner), await unread(asker)],
    [{ [conversation]: 2 }, { [conversation]: 1 }],
  );

  // The second question and the answer came after what the owner has seen.
  const times = await market.sql(
    'select created_at::text as at from messages where conversation_id = $1 order by created_at',
    [conversation],
  );
  const read = (until?: unknown) =>
    owner.call('mark_conversation_read', { p_conversation_id: conversation, p_read_until: until });
  const stamp = async () =>
    (
      await market.sql('select seller_last_read_at::text as at from conversations where id = $1', [
        conversation,
      ])
    )[0];
  await read(times[0]!.at);
  assert.deepEqual(await unread(owner), { [conversation]: 1 });
  await read('infinity');
  assert.deepEqual(await unread(owner), { [conversation]: 0 });
  assert.deepEqual(await stamp(), times.at(-1));
  await read(times[0]!.at);
  await read();
  assert.deepEqual(await stamp(), times.at(-1));
  await refuses(
    stranger.call('mark_conversation_read', { p_conversation_id: conversation }),
    'not_allowed',
  );
});

test('response stats count answered chats and their median time', async () => {
  const owner = await market.person('Fede');
  const id = await market.listing(owner);
  for (const [name, minutes] of [
    ['Gabi', 10],
    ['Hugo', 30],
    ['Iris', 20],
  ] as const) {
    const asker = await market.person(name);
    const conversation = await asker.call('get_or_create_conversation', { p_listing_id: id });
    await say(asker, '¿Precio final?', conversation);
    await market.sql(
      `update messages set created_at = created_at - $2 * interval '1 minute' where conversation_id = $1`,
      [conversation, minutes],
    );
    await say(owner, 'Sí', conversation);
    await say(owner, 'Gracias', conversation);
  }
  const stats = async () =>
    (await market.sql('select * from profile_response_stats where profile_id = $1', [owner.id]))[0];
  assert.equal((await stats()).responded_count, 3);
  assert.equal(Math.round((await stats()).median_response_seconds / 60), 20);

  await market.sql(`delete from auth.users where email = 'Iris@example.com'`);
  assert.equal((await stats()).responded_count, 2);
});

test('too many messages, suspended and blocked people are refused, in that order', async () => {
  const owner = await market.person('Jana');
  const asker = await market.person('Kiko');
  const conversation = await asker.call('get_or_create_conversation', {
    p_listing_id: await market.listing(owner),
  });

  await owner.insert('blocked_users', { blocker_id: owner.id, blocked_id: asker.id });
  await refuses(say(asker, 'Hola', conversation), 'blocked');
  await refuses(say(owner, 'Hola', conversation), 'blocked');
  await refuses(
    asker.call('get_or_create_conversation', { p_listing_id: await market.listing(owner) }),
    'blocked',
  );
  await market.sql('insert into private.suspensions (user_id) values ($1)', [asker.id]);
  await refuses(say(asker, 'Hola', conversation), 'user_suspended');
  await market.sql(
    `insert into private.usage_log (user_id, kind) select $1, 'message' from generate_series(1, 30)`,
    [asker.id],
  );
  await refuses(say(asker, 'Hola', conversation), 'rate_limit_messages');
});

test('where the data API cuts the unread counts off, those of the newest chats remain', async () => {
  const shop = await market.person('Tienda');
  const chats: string[] = [];
  for (const person of [buyer, stranger, seller]) {
    const p_listing_id = await market.listing(shop);
    chats.unshift(await person.call('get_or_create_conversation', { p_listing_id }));
  }
  await market.sql(
    `update conversations set last_message_at = now() - array_position($1::uuid[], id) * interval '1 hour'
     where id = any ($1)`,
    [chats],
  );
  assert.deepEqual(Object.keys(await unread(shop)), chats);
});
