import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { randomUUID } from 'node:crypto';

import { waitFor } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { supabase } from '@/data/backend';
import { queryClient } from '@/data/query-client';
import { presenceKeys } from '@/data/query-keys';
import { addListings } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork, sentTo } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import { isPresenceOnline, useListingSellerPresence, useUserPresence } from '.';
import { PresenceHeartbeat } from './PresenceHeartbeat';

let mockIsShown = true;
jest.mock('@/ui/useIsScreenShown', () => ({ useIsScreenShown: () => mockIsShown }));
jest.mock('./client-id', () => ({ readClientId: jest.requireActual('node:crypto').randomUUID }));

const backend = withLocalBackend();

const READ = /rest\/v1\/user_presence/;

let userId = '';
beforeEach(async () => {
  userId = (await signInAsNewPerson(backend.current)).id;
  restoreNetwork();
});

const setOnline = (id: string, seconds: number) =>
  sql(
    `insert into user_presence values ($1, now() - interval '1 hour', now() + make_interval(secs => $2))
     on conflict (user_id) do update set online_until = excluded.online_until`,
    id,
    seconds,
  );

const expectChannels = (count: number) =>
  waitFor(() =>
    expect(supabase.getChannels().map(({ state }) => state)).toEqual(Array(count).fill('joined')),
  );

const watch = (ids: string[]) =>
  openScreen((shown: string[]) => {
    const { presenceByUserId, now } = useUserPresence(shown);
    return shown.filter((id) => isPresenceOnline(presenceByUserId[id], now));
  }, ids);

describe('watching others', () => {
  test('changes arrive by themselves, also after the people on the screen have changed', async () => {
    const [ana, ben] = [await createAccount(backend.current), await createAccount(backend.current)];
    const { result, rerender } = await watch([ana.id]);
    await expectChannels(1);
    rerender([ben.id]);
    await expectChannels(1);
    // From here on no read is answered: only the feed can tell.
    holdAnswers(READ, Infinity);
    await waitFor(async () => {
      await setOnline(ben.id, 600);
      expect(result.current).toEqual([ben.id]);
    });
    await setOnline(ben.id, -1);
    await waitFor(() => expect(result.current).toEqual([]));
  });

  test('who is online on one screen is so at once on the next', async () => {
    const [ana, ben] = [await createAccount(backend.current), await createAccount(backend.current)];
    await setOnline(ana.id, 600);
    const list = await watch([ana.id, ben.id]);
    await waitFor(() => expect(list.result.current).toEqual([ana.id]));
    holdAnswers(READ, Infinity);
    expect((await watch([ana.id])).result.current).toEqual([ana.id]);

    const next = await watch([ana.id, ben.id, randomUUID()]);
    await expectChannels(3);
    await waitFor(async () => {
      await setOnline(ben.id, 600);
      expect(list.result.current).toEqual([ana.id, ben.id]);
    });
    await press(() => new Promise((resolve) => setTimeout(resolve, 100)));
    expect(next.result.current).toContain(ana.id);
  });

  test('whose time has ended never counts as online on a page that was there before', async () => {
    const [ana, ben] = [randomUUID(), randomUUID()];
    holdAnswers(READ, Infinity);
    const { result, rerender } = await watch([ben]);
    const online_until = new Date(Date.now() + 50).toJSON();
    const rows = [{ user_id: ana, last_seen_at: '2020-01-01', online_until }];
    queryClient.setQueryData(presenceKeys.forViewer(userId, ana), rows);
    await press(() => new Promise((resolve) => setTimeout(resolve, 100)));
    rerender([ana, ben]);
    expect(result.current).toEqual([]);
  });

  test('a page that others cover rests, and goes on when it is shown again', async () => {
    const ana = await createAccount(backend.current);
    await setOnline(ana.id, 600);
    const { result, rerender } = await watch([ana.id]);
    await expectChannels(1);
    mockIsShown = false;
    rerender([ana.id]);
    await expectChannels(0);
    await setOnline(ana.id, -1);
    expect(result.current).toEqual([ana.id]);
    mockIsShown = true;
    rerender([ana.id]);
    await waitFor(() => expect(result.current).toEqual([]));
  });

  test('somebody goes offline when their time ends, without a word from the backend', async () => {
    const id = randomUUID();
    holdAnswers(READ, Infinity);
    const drawn: boolean[] = [];
    await openScreen(() => {
      const { presenceByUserId, now } = useUserPresence([id]);
      if (presenceByUserId[id]) drawn.push(isPresenceOnline(presenceByUserId[id], now));
    });
    const updatedAt = Date.now();
    const online_until = new Date(updatedAt + 200).toJSON();
    const rows = [{ user_id: id, last_seen_at: '2020-01-01', online_until }];
    queryClient.setQueryData(presenceKeys.forViewer(userId, id), rows, { updatedAt });
    await waitFor(() => expect([drawn[0], drawn.at(-1)]).toEqual([true, false]));
  });

  test('a failed read shows nobody as online until the next one succeeds', async () => {
    const ana = await createAccount(backend.current);
    await setOnline(ana.id, 600);
    const { result } = await watch([ana.id]);
    await waitFor(() => expect(result.current).toEqual([ana.id]));
    disturb(READ, 'cut', Infinity);
    await press(() => queryClient.refetchQueries());
    await waitFor(() => expect(result.current).toEqual([]));
    restoreNetwork();
    await press(() => queryClient.refetchQueries());
    await waitFor(() => expect(result.current).toEqual([ana.id]));
  });

  test('each screen has its own channels, and none outlives it or the session', async () => {
    const crowd = Array.from({ length: 250 }, () => randomUUID());
    const [listingId] = await addListings(userId);
    await setOnline(userId, 600);
    const [list, sameList] = [await watch(crowd), await watch(crowd)];
    const page = await openScreen(() => useListingSellerPresence(listingId, userId));
    await expectChannels(11);
    await waitFor(() => expect(page.result.current.presenceByUserId).toHaveProperty([userId]));

    const channels = supabase.getChannels();
    list.rerender([...crowd].reverse());
    expect(supabase.getChannels().every((channel) => channels.includes(channel))).toBe(true);
    list.unmount();
    sameList.unmount();
    await expectChannels(1);
    await press(() => supabase.auth.signOut());
    await expectChannels(0);
    expect(page.result.current.presenceByUserId).toEqual({});
  });
});

describe('the own heartbeat', () => {
  function moveApp(state: AppStateStatus) {
    AppState.currentState = state;
    jest.mocked(AppState.addEventListener).mock.lastCall![1](state);
  }
  const expectOnline = (id: string, isOnline: boolean) =>
    waitFor(async () =>
      expect(
        await sql(
          'select online_until > now() as online from user_presence where user_id = $1',
          id,
        ),
      ).toEqual([{ online: isOnline }]),
    );
  const calls = () => sentTo.flatMap((address) => /rpc\/(\w+?)_user/.exec(address)?.[1] ?? []);

  beforeEach(() => {
    AppState.currentState = 'active';
  });

  test('follows the app into the background and back, in order on a slow network', async () => {
    const answer = holdAnswers(/heartbeat_user_presence/);
    const { unmount } = await openScreen(PresenceHeartbeat);
    await expectOnline(userId, true);
    moveApp('inactive');
    moveApp('background');
    moveApp('active');
    await expectOnline(userId, true);
    expect(calls()).toEqual(['heartbeat']);
    answer();
    await waitFor(() => expect(calls()).toEqual(['heartbeat', 'leave', 'heartbeat']));

    unmount();
    await waitFor(() => expect(countSent(/leave_user_presence/)).toBe(2));
    await expectOnline(userId, false);
  });

  test('goes on after a failure, and for the next person', async () => {
    disturb(/heartbeat_user_presence/, 'cut');
    await openScreen(PresenceHeartbeat);
    await waitFor(() => expect(calls()).toContain('heartbeat'));
    const next = await signInAsNewPerson(backend.current);
    await expectOnline(next.id, true);
  });
});
