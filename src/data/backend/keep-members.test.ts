import { withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { addListings } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { signInAsNewPerson } from '@/data/testing/people';

import { readStoredSession } from './keep-members';

const backend = withLocalBackend();

const RENEWAL = /grant_type=refresh_token/;
const CHANGE = /auth\/v1\/user$/;
const READ = /rest\/v1\/user_presence/;
const HOUR_MS = 3_601_000;

const read = () => supabase.from('user_presence').select('user_id');
/** Whom the app's requests go out as. */
const caller = async () => (await readStoredSession(supabase.auth))?.user.id;

// This device's clock alone.
let clockErrorMs = 0;
const now = Date.now;
Date.now = () => now() + clockErrorMs;

beforeEach(() => {
  clockErrorMs = 0;
  restoreNetwork();
});

test.each([
  ['401', { status: 401 }],
  ['402', { status: 402 }],
  ['403', { status: 403 }],
  ['408', { status: 408 }],
  ['429', { status: 429 }],
  ['500', { status: 500 }],
  ['a portal’s page', { status: 200, body: 'Welcome to our network' }],
  ['nothing', 'cut'],
  ['an answer that is lost', 'answer-lost'],
] as const)('a renewal that gets %s signs nobody out', async (_, fault) => {
  const { id } = await signInAsNewPerson(backend.current);
  clockErrorMs += HOUR_MS;
  restoreNetwork();
  disturb(RENEWAL, fault);
  const [{ error }] = await Promise.all([read(), read()]);
  // With a code it would count as the service's refusal.
  expect([error?.message, error?.code]).toEqual([expect.stringContaining('Network'), '']);
  // One renewal serves all who wait for it, and none of them goes out as a guest's.
  expect([countSent(RENEWAL), countSent(READ)]).toEqual([1, 0]);

  clockErrorMs += 11_000;
  expect((await read()).error).toBeNull();
  expect([countSent(RENEWAL), countSent(READ), await caller()]).toEqual([2, 1, id]);
});

test('a session that the service refuses has ended', async () => {
  await signInAsNewPerson(backend.current);
  clockErrorMs += HOUR_MS;
  disturb(RENEWAL, { status: 400, body: { error_code: 'refresh_token_not_found', msg: '' } });
  await read();
  expect(await caller()).toBeUndefined();
});

test.each(['{"access_token', 'null', '"x"', '{}', '{"access_token":"x","expires_at":9e9}'])(
  'somebody logs in although %s is stored as the session',
  async (stored) => {
    const { storage, storageKey } = supabase.auth as unknown as Record<string, any>;
    storage.setItem(storageKey, stored);
    expect(await readStoredSession(supabase.auth)).toBeNull();
    const { id } = await signInAsNewPerson(backend.current);
    expect(await caller()).toBe(id);
  },
);

test.each([
  ['hours behind', -5 * HOUR_MS],
  ['hours ahead', 5 * HOUR_MS],
])('a clock that is %s renews a token when its hour has passed', async (_, skewMs) => {
  clockErrorMs = skewMs;
  await signInAsNewPerson(backend.current);
  restoreNetwork();
  for (const renewals of [0, 1, 2]) {
    await read();
    await read();
    expect(countSent(RENEWAL)).toBe(renewals);
    clockErrorMs += HOUR_MS;
  }
});

test('a token from before the clock was put back is renewed, once', async () => {
  clockErrorMs = 5 * HOUR_MS;
  const { id } = await signInAsNewPerson(backend.current);
  restoreNetwork();
  clockErrorMs = 0;
  await read();
  await read();
  expect([countSent(RENEWAL), countSent(READ), await caller()]).toEqual([1, 2, id]);
});

test('a change that is answered after two renewals leaves the newest tokens in place', async () => {
  await signInAsNewPerson(backend.current);
  // Tokens tell their age in seconds.
  await new Promise((resolve) => setTimeout(resolve, 1001));
  const answer = holdAnswers(CHANGE);
  const change = supabase.auth.updateUser({ data: { theme: 'dark' } });
  await waitFor(() => expect(countSent(CHANGE)).toBe(1));
  await supabase.auth.refreshSession();
  const { data } = await supabase.auth.refreshSession();
  answer();
  expect((await change).error).toBeNull();
  expect(await readStoredSession(supabase.auth)).toMatchObject({
    refresh_token: data.session!.refresh_token,
    user: { user_metadata: { theme: 'dark' } },
  });
});

test('a session that another tab has renewed meanwhile serves here too', async () => {
  const { id } = await signInAsNewPerson(backend.current);
  await addListings(id, { status: 'draft', title: 'Silla' });
  clockErrorMs += HOUR_MS;
  const answer = holdAnswers(RENEWAL);
  const reading = supabase.from('listings').select('title').eq('seller_id', id).then();
  await waitFor(() => expect(countSent(RENEWAL)).toBe(1));
  const { storage, storageKey } = supabase.auth as unknown as Record<string, any>;
  const { refresh_token, ...session } = JSON.parse(storage.getItem(storageKey));
  const expires_at = Math.round((Date.now() + HOUR_MS) / 1000);
  storage.setItem(storageKey, JSON.stringify({ ...session, expires_at, refresh_token: 'newer' }));
  answer();
  expect((await reading).data).toEqual([{ title: 'Silla' }]);
});
