import assert from 'node:assert/strict';
import { on, once } from 'node:events';
import { after, before, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import WebSocket from 'ws';

import { signToken } from '../http';
import { startBackend, type RunningBackend } from '../start';
import { createPerson } from '../test-app';
import { call, completeDeal, publishListing, type Person } from '../test-deal';

let backend: RunningBackend;
let buyer: Person;
let seller: Person;
let stranger: Person;
let conversationId: string;

before(async () => {
  backend = await startBackend();
  ({ buyer, seller, conversationId } = await completeDeal(backend));
  stranger = await createPerson(backend);
});

after(async () => {
  for (const { app } of [buyer, seller, stranger]) await app.removeAllChannels();
  await backend.close();
});

type Wanted = { event: '*' | 'INSERT' | 'UPDATE'; table: string; filter?: string };

/** What a person hears on a channel, as "event column=value". */
async function listen({ app }: Person, name: string, column: string, ...wanted: Wanted[]) {
  const heard: string[] = [];
  const channel = app.channel(name);
  for (const each of wanted) {
    channel.on('postgres_changes', { ...each, schema: 'public' } as never, (change: any) => {
      heard.push(`${change.eventType} ${{ ...change.old, ...change.new }[column]}`);
    });
  }
  const report = new Promise<{ status: string }>((resolve) => channel.on('system', {}, resolve));
  const status = await new Promise((resolve) => channel.subscribe(resolve));
  assert.equal(status, 'SUBSCRIBED');
  if ((await report).status !== 'ok') heard.push('refused');
  return heard;
}

const say = async ({ app, id }: Person, body: string) => {
  const message = { conversation_id: conversationId, sender_id: id, kind: 'text', body };
  assert.equal((await app.from('messages').insert(message)).error, null);
};

/** Changes come in their order, so whoever hears this one has heard everything before it. */
async function settle() {
  const presence = {
    event: '*',
    table: 'user_presence',
    filter: `user_id=eq.${buyer.id}`,
  } as const;
  const name = `settle:${crypto.randomUUID()}`;
  const people = [buyer, seller, stranger];
  const heard = await Promise.all(
    people.map((person) => listen(person, name, 'user_id', presence)),
  );
  await call(buyer, 'heartbeat_user_presence', { p_client_id: crypto.randomUUID() });
  while (heard.some((each) => each.length === 0)) await setTimeout(10);
}

test('only those who may read a row hear of it', async () => {
  const insert = { event: 'INSERT', table: 'messages' } as const;
  const thread = { ...insert, filter: `conversation_id=eq.${conversationId}` };
  const elsewhere = { ...insert, filter: `conversation_id=eq.${buyer.id}` };
  const heard = {
    thread: await listen(buyer, 'conv', 'body', thread),
    banners: await listen(buyer, 'message-banners', 'body', insert),
    elsewhere: await listen(buyer, 'elsewhere', 'body', elsewhere),
    stranger: await listen(stranger, 'message-banners', 'body', insert, thread),
  };
  await say(seller, '¿Sigue en pie?');
  await say(buyer, 'Sí, "mañana", a las 5');
  await settle();
  const both = ['INSERT ¿Sigue en pie?', 'INSERT Sí, "mañana", a las 5'];
  assert.deepEqual(heard, { thread: both, banners: both, elsewhere: [], stranger: [] });
});

test('a filter takes 69 people, and a channel for 70 joins but hears nothing', async () => {
  const among = (count: number) => {
    const ids = [buyer.id, ...Array.from({ length: count - 1 }, () => crypto.randomUUID())];
    const filter = `user_id=in.(${ids.join(',')})`;
    return listen(seller, `among:${count}`, 'user_id', {
      event: '*',
      table: 'user_presence',
      filter,
    });
  };
  const [fitting, tooMany] = [await among(69), await among(70)];
  await settle();
  assert.match(fitting.join(), new RegExp(`^(INSERT|UPDATE) ${buyer.id}`));
  assert.deepEqual(tooMany, ['refused']);
});

test('a senseless filter or a broken frame harms only who sent it', async () => {
  const insert = { event: 'INSERT', table: 'messages' } as const;
  await listen(stranger, 'senseless', 'body', { ...insert, filter: 'nothing=eq.1' });
  const broken = new WebSocket(
    `${backend.url}/realtime/v1/websocket?vsn=2.0.0&apikey=${backend.anonKey}`,
  );
  await once(broken, 'open');
  broken.send(Buffer.from([0xff]), { binary: false });
  await once(broken, 'close');

  const heard = await listen(buyer, 'after', 'body', insert);
  await say(seller, 'Aquí sigo');
  await settle();
  assert.deepEqual(heard, ['INSERT Aquí sigo']);
});

test('both sides follow a hand-off, and the seller hears of the offer', async () => {
  const listing = { p_listing_id: await publishListing(seller) };
  const chat = await call(buyer, 'get_or_create_conversation', listing);
  const handoffs = {
    event: '*',
    table: 'listing_handoffs',
    filter: `conversation_id=eq.${chat}`,
  } as const;
  const news = { event: '*', table: 'notifications', filter: `user_id=eq.${seller.id}` } as const;
  const heard = {
    buyer: await listen(buyer, `handoff:${chat}`, 'status', handoffs, {
      ...handoffs,
      event: 'UPDATE',
      table: 'listing_offers',
    }),
    seller: await listen(seller, `notifications:${seller.id}`, 'type', news),
    stranger: await listen(stranger, 'curious', 'id', handoffs, news),
  };
  const idIn = async (table: string) =>
    (await buyer.app.from(table).select('id').eq('conversation_id', chat).single()).data!.id;
  await call(buyer, 'make_offer', { ...listing, p_amount_mxn: 50 });
  await call(seller, 'respond_to_offer', {
    p_offer_id: await idIn('listing_offers'),
    p_accept: true,
  });
  await settle();
  await call(seller, 'mark_handoff_delivered', { p_handoff_id: await idIn('listing_handoffs') });
  await settle();
  assert.deepEqual(heard, {
    buyer: ['INSERT arranging', 'UPDATE accepted', 'UPDATE awaiting_buyer'],
    seller: ['INSERT offer_received'],
    stranger: [],
  });
});

test('presence of many people on one channel', async () => {
  const filter = `user_id=in.(${seller.id},${stranger.id})`;
  const insert = { event: 'INSERT', table: 'user_presence', filter } as const;
  const heard = await listen(buyer, 'presence', 'user_id', insert, { ...insert, event: 'UPDATE' });
  const client = { p_client_id: seller.id };
  await call(seller, 'heartbeat_user_presence', client);
  await call(seller, 'leave_user_presence', client);
  await settle();
  assert.deepEqual(heard, [`INSERT ${seller.id}`, `UPDATE ${seller.id}`]);
});

test('a deleted row leaves its id alone, and a refused write leaves nothing', async () => {
  const heard = await listen(seller, 'news', 'id', { event: '*', table: 'notifications' });
  const { rows } = await backend.db.query<{ id: string }>(
    'delete from public.notifications where user_id = $1 returning id',
    [buyer.id],
  );
  await backend.db
    .transaction(async (tx) => {
      await tx.query('delete from public.notifications');
      throw new Error('undone');
    })
    .catch(() => undefined);
  await settle();
  assert.deepEqual(
    heard,
    rows.map(({ id }) => `DELETE ${id}`),
  );
});

test('a token that has ended or is forged hears nothing, nor does one that ends', async () => {
  const claims = { role: 'authenticated', sub: buyer.id } as const;
  const endingAt = (exp: number) => signToken({ ...claims, exp }, backend.jwtSecret);
  const tokens = [endingAt(1), signToken(claims, 'another secret')];
  const address = `${backend.url}/realtime/v1/websocket?vsn=2.0.0&apikey=`;
  const socket = new WebSocket(address + backend.anonKey);
  await new Promise((resolve) => socket.once('open', resolve));
  const join = (access_token: string) => {
    const config = { postgres_changes: [{ event: '*', schema: 'public', table: 'messages' }] };
    socket.send(JSON.stringify(['1', '1', 'realtime:x', 'phx_join', { config, access_token }]));
  };
  for (const token of tokens) {
    join(token);
    const [answer] = await once(socket, 'message');
    assert.equal(JSON.parse(String(answer))[4].status, 'error');
  }
  join(endingAt(Date.now() / 1000 + 2));
  for await (const [message] of on(socket, 'message')) {
    if (JSON.parse(String(message))[3] === 'phx_close') break;
  }
  socket.close();
  const refused = new WebSocket(address + 'x');
  const error = await new Promise<Error>((resolve) => refused.once('error', resolve));
  assert.match(error.message, /401/);
});
