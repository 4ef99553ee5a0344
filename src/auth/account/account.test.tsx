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

const queryClient = new QueryClient();

function open(page: ReactElement, user: object = { email: 'ana@example.com' }) {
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

test('a password that was stored without an answer is no failure', async () => {
  answer('signInWithPassword');
  const signOut = answer('signOut');
  answer('updateUser', { code: 'same_password' }).mockResolvedValueOnce({
    error: new AuthRetryableFetchError('Failed to fetch', 0),
  });
  open(<ChangePasswordScreen />);
  await changePassword();
  expect(signOut).toHaveBeenCalledWith({ scope: 'others' });
});

test('an account without an address has no password to prove', async () => {
  const proof = answer('signInWithPassword');
  open(<ChangePasswordScreen />, { phone: '525512345678' });
  await changePassword();
  expect(screen.getByText('Something went wrong. Please try again.')).toBeTruthy();
  expect(proof).not.toHaveBeenCalled();
});

test('an account is deleted also when its push token cannot be removed', async () => {
  const invoke = jest.fn().mockResolvedValue({ error: null });
  jest.spyOn(supabase, 'functions', 'get').mockReturnValue({ invoke } as never);
  const signOut = answer('signOut');
  open(<DeleteAccountScreen />);
  await press('Delete account for good');
  expect(invoke).toHaveBeenCalledWith('delete-account');
  expect(signOut).toHaveBeenCalledWith({ scope: 'local' });
  expect(router.dismissAll).toHaveBeenCalled();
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
  await press('Verify');
  expect(queryClient.getQueryState(publicProfileKeys.summary('ana'))?.isInvalidated).toBe(true);
});
