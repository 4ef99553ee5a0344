import type { AuthChangeEvent, Session } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';
import { readStoredSession } from '@/data/backend/keep-members';
import { flushPendingMediaCleanup } from '@/data/media/delete';
import { queryClient } from '@/data/query-client';

import { followSession } from './follow-session';

jest.mock('@/data/backend', () => ({
  supabase: { auth: { onAuthStateChange: jest.fn() } },
}));
jest.mock('@/data/backend/keep-members', () => ({ readStoredSession: jest.fn() }));
jest.mock('@/data/media/delete', () => ({ flushPendingMediaCleanup: jest.fn() }));
jest.useFakeTimers();

const sessionOf = (id: string, user_metadata = {}) =>
  ({ user: { id, user_metadata } }) as unknown as Session;
const [ana, ben] = [sessionOf('ana'), sessionOf('ben')];

/** Starts the app with something in its cache; the test decides what the client says, and when. */
function launch() {
  const stored = { resolve: (_: unknown) => {}, reject: () => {} };
  let emit = (_event: AuthChangeEvent, _session: Session | null) => {};
  jest
    .mocked(readStoredSession)
    .mockReturnValue(new Promise((resolve, reject) => Object.assign(stored, { resolve, reject })));
  jest.mocked(supabase.auth.onAuthStateChange).mockImplementation((listener) => {
    emit = listener;
    return { data: { subscription: { unsubscribe() {} } } } as never;
  });
  queryClient.setQueryData(['start page'], true);

  const log: string[] = [];
  const stop = followSession(({ session }) => {
    const cache = queryClient.getQueryData(['start page']) ? 'kept' : 'cleared';
    log.push(`${session?.user.id ?? 'nobody'}, ${cache}`);
    queryClient.setQueryData(['start page'], true);
  }, log.push.bind(log));

  async function answerStored(session: Session | null | 'failure') {
    if (session === 'failure') stored.reject();
    else stored.resolve(session);
    await jest.advanceTimersByTimeAsync(0);
  }
  return { log, stop, answerStored, emit };
}

afterEach(() => {
  jest.clearAllTimers();
  jest.clearAllMocks();
});

test('the cache is cleared before another person is published, and only then', async () => {
  const { log, answerStored, emit } = launch();
  await answerStored(ana);
  emit('TOKEN_REFRESHED', ana);
  emit('SIGNED_IN', ben);
  emit('SIGNED_OUT', null);
  emit('SIGNED_IN', ben);
  expect(log).toEqual([
    'ana, kept',
    'ana, kept',
    'ben, cleared',
    'nobody, cleared',
    'ben, cleared',
  ]);
});

test.each([ana, null, 'failure' as const])(
  'what was stored (%j) comes too late after an event',
  async (stored) => {
    const { log, answerStored, emit } = launch();
    emit('SIGNED_IN', ben);
    await answerStored(stored);
    emit('INITIAL_SESSION', stored === ana ? ana : null);
    expect(log).toEqual(['ben, kept']);
  },
);

test('a session that can’t be read starts the app signed out', async () => {
  const { log, answerStored } = launch();
  await answerStored('failure');
  expect(log).toEqual(['nobody, kept']);
});

test('a session that can’t be renewed for now is still its person’s', async () => {
  const { log, answerStored, emit } = launch();
  await answerStored(ana);
  emit('INITIAL_SESSION', null);
  expect(log).toEqual(['ana, kept']);
});

test('an unfinished sign-up goes on once for each time its person signs in', () => {
  const { log, emit } = launch();
  const pending = sessionOf('ana', { pending_signup: true });
  emit('SIGNED_IN', pending);
  emit('TOKEN_REFRESHED', pending);
  emit('SIGNED_OUT', null);
  emit('SIGNED_IN', pending);
  emit('PASSWORD_RECOVERY', ben);
  expect(log.map((entry) => entry.split(',')[0])).toEqual([
    ...['ana', '/(auth)/nickname', 'ana', 'nobody'],
    ...['ana', '/(auth)/nickname', 'ben', '/(auth)/reset-password'],
  ]);
});

test('failed deletions are tried once after a run of events, and not after the end', async () => {
  const { emit, stop } = launch();
  emit('SIGNED_IN', ana);
  emit('TOKEN_REFRESHED', ana);
  expect(flushPendingMediaCleanup).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(10_000);
  emit('TOKEN_REFRESHED', ana);
  stop();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(flushPendingMediaCleanup).toHaveBeenCalledTimes(1);
});
