import { answer, router } from '../testing/surroundings';

import { AuthRetryableFetchError } from '@supabase/supabase-js';
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { supabase } from '@/data/backend';
import { publicProfileKeys } from '@/data/query-keys';
import { useAuth } from '@/data/session';

import { button, passCaptcha, passSeconds, press, type } from '../testing/person';
import { ChangePasswordScreen } from './ChangePasswordScreen';
import { DeleteAccountScreen } from './DeleteAccountScreen';
import { VerifyPhoneScreen } from './VerifyPhoneScreen';

jest.mock('@/data/session', () => ({ useAuth: jest.fn() }));
jest.mock('@/notifications/push-token', () => ({
  unregisterPushToken: () => Promise.reject(new Error('offline')),
}));
jest.mock('./prove', () => ({
  prove: (request: (auth: unknown) => unknown) =>
    request(jest.requireActual('@/data/backend').supabase.auth),
}));

const queryClient = new QueryClient();

function open(page: ReactElement, user: object = { email: 'ana@example.com' }) {
  answer('getUser', null, { user });
  jest.mocked(useAuth).mockReturnValue({ session: { user }, isLoading: false } as never);
  render(<QueryClientProvider client={queryClient}>{page}</QueryClientProvider>);
}

async function changePassword() {
  await type('Current password', 'old');
  await type('New password', 'long enough');
  await type('Confirm password', 'long enough');
  await passCaptcha('first');
  await press('Change password');
}

test('a refused captcha does not read as a wrong password, and changes nothing', async () => {
  answer('signInWithPassword', { code: 'captcha_failed' });
  const update = answer('updateUser');
  open(<ChangePasswordScreen />);
  await changePassword();
  expect(screen.getByText('The security check failed. Please try again.')).toBeTruthy();
  expect(screen.getByLabelText('New password')).toHaveProp('autoComplete', 'new-password');
  expect(update).not.toHaveBeenCalled();
});

test('a password is proved for the address that another device has changed meanwhile', async () => {
  const proof = answer('signInWithPassword');
  answer('updateUser');
  answer('signOut');
  open(<ChangePasswordScreen />);
  answer('getUser', null, { user: { email: 'new@example.com' } });
  await changePassword();
  expect(proof.mock.lastCall).toMatchObject([{ email: 'new@example.com', password: 'old' }]);
});

test('a password that was stored without an answer is no failure', async () => {
  answer('signInWithPassword');
  const signOut = answer('signOut');
  answer('updateUser')
    .mockResolvedValueOnce({ error: new AuthRetryableFetchError('Failed to fetch', 0) })
    .mockResolvedValueOnce({ error: { code: 'same_password' } } as never);
  open(<ChangePasswordScreen />);
  await changePassword();
  expect(signOut).toHaveBeenCalledWith({ scope: 'others' });
});

const WRONG = { code: 'invalid_credentials' };
const IS_WRONG = 'Your current password is incorrect';

test.each([
  ['in force already', WRONG, 'second', null, null],
  ['wrong too', WRONG, 'second', WRONG, IS_WRONG],
  ['not tried without a token', WRONG, null, null, IS_WRONG],
  ['not tried after other refusals', { code: 'over_request_rate_limit' }, null, null, /Too many/],
])('the current password is refused, the new one is %s', async (_, refusal, token, next, text) => {
  const proof = answer('signInWithPassword', next);
  proof.mockResolvedValueOnce({ data: {}, error: refusal } as never);
  answer('updateUser');
  const signOut = answer('signOut');
  open(<ChangePasswordScreen />);
  await changePassword();
  if (token) await passCaptcha(token);
  else await passSeconds(10);
  const tried = { password: 'long enough', options: { captchaToken: token } };
  expect(proof.mock.calls.slice(1)).toMatchObject(token ? [[tried]] : []);
  expect(signOut).toHaveBeenCalledTimes(text ? 0 : 1);
  if (text) expect(screen.getByText(text)).toBeTruthy();
});

test('a new password is not sent again once its owner has left', async () => {
  answer('signInWithPassword');
  const lost = new AuthRetryableFetchError('Network request failed: its sender has left', 0);
  const update = answer('updateUser', lost);
  open(<ChangePasswordScreen />);
  await changePassword();
  expect(update).toHaveBeenCalledTimes(1);
});

test('what was typed is gone when the next person signs in', async () => {
  open(<ChangePasswordScreen />);
  await type('Current password', 'old');
  const session = { user: { id: 'ben', email: 'ben@example.com' } };
  jest.mocked(useAuth).mockReturnValue({ session, isLoading: false } as never);
  screen.rerender(
    <QueryClientProvider client={queryClient}>
      <ChangePasswordScreen />
    </QueryClientProvider>,
  );
  expect(screen.getByLabelText('Current password')).toHaveProp('value', '');
});

test('an account without an address has no password to prove', async () => {
  const proof = answer('signInWithPassword');
  open(<ChangePasswordScreen />, { phone: '525512345678' });
  await changePassword();
  expect(screen.getByText('Something went wrong. Please try again.')).toBeTruthy();
  expect(proof).not.toHaveBeenCalled();
});

test.each([
  ['deleted', 'although its push token cannot be removed', null],
  ['deleted', 'when its session is gone before the answer', {}],
  ['kept', 'when its session had ended on another device', { context: { status: 401 } }],
])('an account is %s %s', async (outcome, _, error) => {
  const stored = jest.spyOn(supabase.auth['storage'], 'getItem');
  stored.mockResolvedValue(JSON.stringify({ user: { id: 'ana' } }));
  const invoke = jest.fn(async () => {
    if (error) stored.mockResolvedValue(null);
    return { error };
  });
  jest.spyOn(supabase, 'functions', 'get').mockReturnValue({ invoke } as never);
  const signOut = answer('_removeSession' as 'signOut');
  open(<DeleteAccountScreen />, { id: 'ana' });
  await press('Delete account for good');
  expect(invoke).toHaveBeenCalledWith('delete-account');
  expect(signOut).toHaveBeenCalledTimes(error ? 0 : 1);
  expect(router.dismissAll).toHaveBeenCalledTimes(outcome === 'deleted' ? 1 : 0);
});

test('a number gets its code again after the wait, and verifying refreshes the profiles', async () => {
  const send = answer('updateUser');
  const verify = answer('verifyOtp');
  queryClient.setQueryData(publicProfileKeys.summary('ana'), {});
  open(<VerifyPhoneScreen />);
  await type('Phone', '55 1234 567');
  expect(button('Send code')).toBeDisabled();
  await type('Phone', '55 1234 5678');
  await press('Send code');
  expect(button('Resend in 30s')).toBeDisabled();
  await passSeconds(30);
  await press('Resend code');
  const change = { phone: '+525512345678' };
  expect(send.mock.calls.map(([sent]) => sent)).toEqual([change, change]);

  await type('Verification code', '123456');
  expect(verify).not.toHaveBeenCalled();
  answer('getUser', null, { user: { new_phone: '525512345678' } });
  answer('refreshSession', null, { user: { phone: '525512345678' } });
  await press('Verify');
  expect(queryClient.getQueryState(publicProfileKeys.summary('ana'))?.isInvalidated).toBe(true);
});
