import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, waitFor } from '@testing-library/react-native';

import { queryClient } from '@/data/query-client';
import { disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import { useUnreadNotificationCount } from './data';
import { useNotifications } from './list';
import { useMarkAllNotificationsRead, useMarkNotificationRead } from './mark-read';
import { usePushPreferences, useUpdatePushPreferences } from './push-preferences';

const backend = withLocalBackend();

let me = '';
beforeEach(async () => {
  restoreNetwork();
  queryClient.clear();
  me = (await signInAsNewPerson(backend.current)).id;
});

const notify = (count: number) =>
  sql(
    `insert into notifications (user_id, type, params, created_at)
     select $1, 'appeal_filed', '{"type": "appeal_filed"}', clock_timestamp() + n * interval '1 microsecond'
     from generate_series(1, $2::int) as n`,
    me,
    count,
  );

async function openNotifications() {
  const { result } = await openScreen(() => {
    const { data, hasNextPage, fetchNextPage } = useNotifications();
    const rows = data?.pages.flat() ?? [];
    return {
      rows,
      hasNextPage,
      fetchNextPage,
      unread: [rows.filter((row) => !row.read_at).length, useUnreadNotificationCount().data],
      markOne: useMarkNotificationRead().mutateAsync,
      markAll: useMarkAllNotificationsRead().mutateAsync,
    };
  });
  return result;
}

test('what arrives between two pages repeats no row', async () => {
  await notify(25);
  const screen = await openNotifications();
  await waitFor(() => expect(screen.current.rows).toHaveLength(20));
  await notify(3);
  await press(() => screen.current.fetchNextPage());
  await waitFor(() => expect(screen.current.hasNextPage).toBe(false));
  expect(screen.current.rows).toHaveLength(25);
});

test('marking shows at once, is taken back when it fails, and reaches rows that are not loaded', async () => {
  await notify(25);
  const screen = await openNotifications();
  await waitFor(() => expect(screen.current.unread).toEqual([20, 25]));

  const answer = holdAnswers(/notifications/);
  act(() => void screen.current.markOne(screen.current.rows[0]!.id));
  await waitFor(() => expect(screen.current.unread).toEqual([19, 24]));
  answer();
  await waitFor(() => expect(queryClient.isMutating() + queryClient.isFetching()).toBe(0));

  disturb(/notifications/, { status: 500 }, Infinity);
  await press(() => screen.current.markAll());
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  expect(screen.current.unread).toEqual([19, 24]);

  restoreNetwork();
  await press(() => screen.current.markAll());
  await waitFor(() => expect(screen.current.unread).toEqual([0, 0]));
  expect(
    await sql('select id from notifications where user_id = $1 and read_at is null', me),
  ).toEqual([]);
});

describe('push choices', () => {
  const openChoices = () =>
    openScreen(() => ({
      choices: usePushPreferences().data,
      save: useUpdatePushPreferences().mutateAsync,
    }));

  test('a change made before they have loaded leaves the others as they are', async () => {
    await sql('insert into push_preferences (user_id, follows) values ($1, false)', me);
    const answer = holdAnswers(/push_preferences/);
    const { result } = await openChoices();
    await press(() => result.current.save({ offers: false }));
    answer();
    await waitFor(() =>
      expect(result.current.choices).toMatchObject({
        follows: false,
        offers: false,
        messages: true,
      }),
    );
  });

  test('all are on at first, and a change that fails is taken back', async () => {
    const { result } = await openChoices();
    await waitFor(() => expect(result.current.choices?.reviews).toBe(true));
    disturb(/push_preferences/, { status: 500 }, Infinity);
    expect(await press(() => result.current.save({ reviews: false }))).toBeDefined();
    await waitFor(() => expect(queryClient.isFetching()).toBe(0));
    expect(result.current.choices?.reviews).toBe(true);
  });
});
