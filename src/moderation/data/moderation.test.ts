import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, waitFor } from '@testing-library/react-native';

import { queryClient } from '@/data/query-client';
import { presenceKeys } from '@/data/query-keys';
import { addListings } from '@/data/testing/listings';
import { disturb } from '@/data/testing/network';
import { createAccount, openScreen, press, signIn, signInAsNewPerson } from '@/data/testing/people';

import {
  useModerateRemoveListing,
  useModerateSetSuspension,
  useResolveAppeal,
  useResolveReport,
} from '../desk/actions';
import {
  useModerationAppeal,
  useModerationAppeals,
  useModerationQueue,
  useModerationReport,
} from '../desk/cases';
import {
  suspensionDays,
  useBlockedUsers,
  useBlockUser,
  useIsBlocked,
  useIsModerator,
  useMyModerationStatus,
  useReport,
  useSubmitAppeal,
  useUnblockUser,
  type ReportInput,
} from '.';

const backend = withLocalBackend();

/** Sends one write from a screen of its own; answers what it failed with. */
async function send<Input>(
  hook: () => { mutateAsync: (input: Input) => Promise<unknown> },
  input: Input,
) {
  const screen = await openScreen(hook);
  const failure = await press(() => screen.result.current.mutateAsync(input));
  screen.unmount();
  return failure;
}

async function read<Data>(hook: () => { data: Data | undefined }) {
  const screen = await openScreen(() => hook().data);
  await waitFor(() => expect(screen.result.current).toBeDefined());
  screen.unmount();
  return screen.result.current as Data;
}

async function signInAsModerator() {
  const { id } = await signInAsNewPerson(backend.current);
  await sql('insert into private.moderators (user_id) values ($1)', id);
}

test('a guest can neither report nor block', async () => {
  const report: ReportInput = { targetType: 'user', targetId: 'x', reason: 'spam', details: '' };
  const refusal = { message: 'Authentication required' };
  expect(await send(useReport, report)).toMatchObject(refusal);
  expect(await send(useBlockUser, 'x')).toMatchObject(refusal);
});

test('a repeated report counts once while it is open, and anew after it was closed', async () => {
  const { id: targetId } = await createAccount(backend.current);
  await signInAsNewPerson(backend.current);
  const report = (details: string) =>
    send(useReport, { targetType: 'user', targetId, reason: 'spam', details } as ReportInput);

  expect(await report('   ')).toBeUndefined();
  expect(await report('again')).toBeUndefined();
  await sql(`update reports set status = 'reviewed' where target_id = $1`, targetId);
  expect(await report(' still at it ')).toBeUndefined();

  expect(
    await sql('select status, details from reports where target_id = $1 order by 1', targetId),
  ).toEqual([
    { status: 'open', details: 'still at it' },
    { status: 'reviewed', details: null },
  ]);
});

test('blocking and unblocking can be repeated, and show at once everywhere', async () => {
  const { id: other } = await createAccount(backend.current);
  const { id: me } = await signInAsNewPerson(backend.current);
  const { result } = await openScreen(() => ({
    isBlocked: useIsBlocked(other).data,
    list: useBlockedUsers().data,
  }));
  await waitFor(() => expect(result.current).toEqual({ isBlocked: false, list: [] }));
  const presence = presenceKeys.forViewer(me, other);
  queryClient.setQueryData(presence, [{ user_id: other }]);

  expect([await send(useBlockUser, other), await send(useBlockUser, other)]).toEqual([
    undefined,
    undefined,
  ]);
  expect(queryClient.getQueryData(presence)).toEqual([]);
  await waitFor(() =>
    expect(result.current).toMatchObject({
      isBlocked: true,
      list: [{ blocked_id: other, profiles: { username: expect.any(String) } }],
    }),
  );

  expect([await send(useUnblockUser, other), await send(useUnblockUser, other)]).toEqual([
    undefined,
    undefined,
  ]);
  await waitFor(() => expect(result.current).toEqual({ isBlocked: false, list: [] }));
});

test('a reported listing is removed by a moderator, and by nobody else', async () => {
  const [targetId = ''] = await addListings((await createAccount(backend.current)).id);
  await signInAsNewPerson(backend.current);
  const report: ReportInput = { targetType: 'listing', targetId, reason: 'scam', details: '' };
  await send(useReport, report);
  expect(await read(useIsModerator)).toBe(false);
  expect(await send(useModerateRemoveListing, targetId)).toBeDefined();

  await signInAsModerator();
  expect(await read(useIsModerator)).toBe(true);
  const queue = await read(() => useModerationQueue('open', { severity: 'high' }));
  expect(queue).toMatchObject([{ target_id: targetId, target: { title: 'Silla' } }]);

  const reportId = queue[0]!.id;
  const { result } = await openScreen(() => useModerationReport(reportId).data);
  await waitFor(() => expect(result.current).toBeDefined());
  expect(await send(useModerateRemoveListing, targetId)).toBeUndefined();
  await send(useResolveReport, { reportId, status: 'actioned' as const });
  await waitFor(() =>
    expect(result.current).toMatchObject({ status: 'actioned', target: { status: 'removed' } }),
  );
});

test('a suspension without an end is appealed and lifted', async () => {
  const person = await createAccount(backend.current);
  const comeBack = async () => {
    await act(() => signIn(backend.current, person.email));
    queryClient.clear();
  };
  await signInAsModerator();
  await send(useModerateSetSuspension, {
    userId: person.id,
    suspended: true,
    reason: 'spam' as const,
    days: suspensionDays('indefinite'),
  });

  await comeBack();
  expect(await read(useMyModerationStatus)).toMatchObject({
    suspendedAt: expect.any(String),
    suspendedUntil: null,
    suspensionReason: 'spam',
    canAppeal: true,
    appeals: [],
  });
  const body = 'No fui yo, alguien usó mi cuenta.';
  await send(useSubmitAppeal, { subjectType: 'suspension' as const, body: `  ${body} ` });

  await signInAsModerator();
  const [appeal] = await read(() => useModerationAppeals('open'));
  expect(appeal).toMatchObject({ user_id: person.id, body, subject: { suspensionReason: 'spam' } });
  await send(useResolveAppeal, { appealId: appeal!.id, granted: true, note: '  ' });
  expect(await read(() => useModerationAppeal(appeal!.id))).toMatchObject({ status: 'granted' });

  await comeBack();
  expect(await read(useMyModerationStatus)).toMatchObject({
    suspendedAt: null,
    appeals: [{ status: 'granted', subjectType: 'suspension', moderatorNote: null }],
  });
});

test('an appeal counts as sent when its answer was lost, not when another one has its words', async () => {
  const { id } = await signInAsNewPerson(backend.current);
  const [first, second] = await addListings(id, { count: 2 });
  await sql(`update listings set status = 'removed' where seller_id = $1`, id);
  const body = 'Es mío y está permitido.';
  const appeal = (subjectId: string | undefined, words = body) =>
    send(useSubmitAppeal, { subjectType: 'listing' as const, subjectId, body: words });

  disturb(/submit_appeal/, 'answer-lost');
  expect(await appeal(first)).toBeUndefined();
  expect(await appeal(first, 'Otra razón para lo mismo.')).toMatchObject({
    message: 'appeal_already_open',
  });
  disturb(/submit_appeal/, 'cut', 2);
  expect(await appeal(second)).toBeDefined();
  expect(await appeal(second)).toBeUndefined();
});
