import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { en } from '../../src/ui/i18n/en';
import { es } from '../../src/ui/i18n/es';
import pushTexts from '../../supabase/functions/send-push/texts.json';
import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import { openApp } from '../test-app';
import { completeDeal, type Person, type Row } from '../test-deal';
import { call, startOutside } from './test-outside';

let backend: RunningBackend;
let outside: Awaited<ReturnType<typeof startOutside>>;
let seller: Person;
let buyer: Person;
let conversationId: string;

before(async () => {
  outside = await startOutside();
  process.env.PUSH_URL = outside.url;
  backend = await startBackend();
  ({ seller, buyer, conversationId } = await completeDeal(backend));
});
after(async () => {
  outside.close();
  await backend.close();
});

const sendPushes = () => call(openApp(backend, backend.serviceRoleKey), 'send-push');

async function addDevices({ app, id }: Person, ...tokens: string[]) {
  const rows = tokens.map((token) => ({ user_id: id, token, platform: 'android' }));
  assert.equal((await app.from('push_tokens').insert(rows)).error, null);
}

async function say(body: string) {
  const message = { conversation_id: conversationId, sender_id: seller.id, body, kind: 'text' };
  assert.equal((await seller.app.from('messages').insert(message)).error, null);
}

/** Answers like the relay, and gives the messages that it delivers. */
function actAsRelay() {
  const delivered: Row[] = [];
  outside.answer = (response, { body }) => {
    if (body.some(({ to }: Row) => to === 'of another app')) return response.writeHead(400).end();
    const gone = { status: 'error', details: { error: 'DeviceNotRegistered' } };
    delivered.push(...body.filter(({ to }: Row) => to !== 'sold phone'));
    const data = body.map(({ to }: Row) => (to === 'sold phone' ? gone : { status: 'ok' }));
    return response.end(JSON.stringify({ data }));
  };
  return delivered;
}

test("push texts are the app's own", () => {
  for (const [language, table] of Object.entries({ es, en })) {
    const own: Record<string, string> = pushTexts[language as 'es' | 'en'];
    const expected = Object.entries(table).filter(
      ([key]) => key in own || key.startsWith('notifications.types.'),
    );
    assert.deepEqual(own, Object.fromEntries(expected));
  }
});

test('a whole deal reaches the seller in the own language', async () => {
  await seller.app.from('profiles').update({ locale: 'en' }).eq('id', seller.id);
  await addDevices(seller, 'tablet');
  const delivered = actAsRelay();
  assert.equal(await call(seller.app, 'send-push'), 401, 'not for people');
  assert.deepEqual(await sendPushes(), { sent: 4 });
  assert.deepEqual(
    delivered.map(
      ({ channelId, title, body }) => `${channelId}: ${title}: ${body.replace(/u_\w+/, 'Beto')}`,
    ),
    [
      'offers: New offer: Beto offered $90 MXN for Silla de madera.',
      'offers: Sale completed: Beto confirmed receipt of Silla de madera.',
      'reviews: New rating: Beto rated you for Silla de madera.',
      'engagement: Getting attention: 1 person has saved Silla de madera.',
    ],
  );
  assert.match(delivered[0].data.imageUrl, /^http.*\/listing\/.*\.jpg$/);
});

test('a message reaches every device, whatever other tokens do, and gone ones are forgotten', async () => {
  await addDevices(buyer, 'phone', 'of another app', 'sold phone', 'watch');
  await say('Hola');
  const delivered = actAsRelay();
  assert.deepEqual([await sendPushes(), await sendPushes()], [{ sent: 1 }, { sent: 0 }]);
  assert.deepEqual(
    delivered.map(({ to, body, data }) => [to, body, data.conversationId, data.type]).sort(),
    ['phone', 'watch'].map((to) => [to, 'Hola', conversationId, undefined]),
  );
  const { data } = await buyer.app.from('push_tokens').select('token').eq('token', 'sold phone');
  assert.deepEqual(data, []);
});

test('a device that only a receipt tells to be gone is forgotten, unless it registered again', async () => {
  await addDevices(buyer, 'lost phone', 'found phone');
  await say('¿Cuándo pasas?');
  outside.answer = (response, { path, body }) => {
    const gone = { status: 'error', details: { error: 'DeviceNotRegistered' } };
    const data =
      path === '/getReceipts'
        ? Object.fromEntries(body.ids.map((id: string) => [id, id.includes('phone') ? gone : {}]))
        : body.map(({ to }: Row) => ({ status: 'ok', id: `ticket of ${to}` }));
    return response.end(JSON.stringify({ data }));
  };
  await sendPushes();
  const tokens = async () =>
    (await buyer.app.from('push_tokens').select('token').order('token')).data!.map((t) => t.token);
  const before = await tokens();
  await backend.db.query(`update private.push_tickets set sent_at = now() - interval '16 minutes'`);
  await backend.db.query(
    `update public.push_tokens set created_at = now() - interval '1 hour' where user_id = $1`,
    [buyer.id],
  );
  const again = { user_id: buyer.id, token: 'found phone', platform: 'android' };
  await buyer.app.from('push_tokens').upsert(again, { onConflict: 'user_id,token' });

  outside.asked.length = 0;
  await sendPushes();
  await sendPushes();
  assert.deepEqual(
    outside.asked.map(({ path }) => path),
    ['/getReceipts'],
  );
  assert.deepEqual(
    await tokens(),
    before.filter((token) => token !== 'lost phone' && token !== 'phone'),
  );
});

/** How often each of the next hours' calls brings the relay a push. */
async function rings(hours: number) {
  outside.asked.length = 0;
  for (let minutes = 0; minutes < hours * 60; minutes += 30) {
    await sendPushes();
    await backend.db.query(
      `update private.push_outbox
       set created_at = created_at - interval '30 minutes', claimed_at = claimed_at - interval '30 minutes'`,
    );
  }
  return outside.asked.length;
}

test('what the relay did not take is sent again until it does', async () => {
  await say('¿Sigues ahí?');
  outside.answer = (response) => response.writeHead(503).end();
  assert.equal(await rings(13), 26);
  outside.close();
  await rings(2);
  await outside.reopen();
  const delivered = actAsRelay();
  await rings(1);
  assert.deepEqual(
    delivered.filter(({ to }) => to === 'watch').map(({ body }) => body),
    ['¿Sigues ahí?'],
  );
});

test('what the relay may have taken rings nine times a day at most, and soon after an outage', async () => {
  await say('¿Hola?');
  outside.answerWith('{');
  assert.equal(await rings(25), 9);

  await say('¿Dónde estás?');
  await rings(1);
  const delivered = actAsRelay();
  await rings(0.5);
  assert.ok(delivered.some(({ body }) => body === '¿Dónde estás?'));
});
