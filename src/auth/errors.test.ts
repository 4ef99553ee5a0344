import { AuthRetryableFetchError } from '@supabase/supabase-js';

import { mapAuthError, PASSWORD_RULES } from './errors';

const key = ((name: string) => name) as never;

const LOGIN = {
  rules: [{ message: 'Invalid login credentials', key: 'auth.errors.invalidCredentials' }],
} as const;

test.each([
  [
    'a shared rule wins over a matching rule of the screen',
    { code: 'captcha_failed', message: 'Invalid login credentials' },
    LOGIN,
    'auth.errors.captchaFailed',
  ],
  [
    'the rule of the screen',
    { code: 'invalid_credentials', message: 'Invalid login credentials' },
    LOGIN,
    'auth.errors.invalidCredentials',
  ],
  ['letter case counts', { message: 'invalid login credentials' }, LOGIN, 'auth.errors.generic'],
  [
    'any code that begins with over_',
    { code: 'over_email_send_rate_limit' },
    {},
    'auth.errors.otpRateLimited',
  ],
  [
    'a rate limit without a code',
    { message: 'For security purposes, wait' },
    {},
    'auth.errors.otpRateLimited',
  ],
  [
    'a mistyped domain',
    { code: 'email_address_invalid', message: 'Email address "ana@gamil.com" is invalid' },
    {},
    'auth.errors.invalidEmail',
  ],
  [
    'the order of the rules',
    { code: 'weak_password', message: 'should be different' },
    { rules: PASSWORD_RULES },
    'auth.errors.passwordMin',
  ],
  [
    'neither code nor message',
    {},
    { rules: PASSWORD_RULES, fallback: 'auth.errors.invalidOtp' },
    'auth.errors.invalidOtp',
  ],
  [
    'a lost network is no wrong password',
    new AuthRetryableFetchError('Failed to fetch', 0),
    { fallback: 'auth.errors.wrongPassword' },
    'auth.errors.generic',
  ],
  ['no error at all', null, { fallback: 'auth.errors.wrongPassword' }, 'auth.errors.wrongPassword'],
] as const)('%s', (_, error, options, expected) => {
  expect(mapAuthError(error, key, options)).toBe(expected);
});
