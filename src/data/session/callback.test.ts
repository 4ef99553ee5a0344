import { parseAuthCallbackUrl } from './callback';

jest.mock('@/settings', () => ({
  settings: { ...jest.requireActual('@/settings').settings, webOrigin: 'https://brivola.test' },
}));

const UNTRUSTED = 'error auth_callback_untrusted_origin';

test.each([
  ['https://brivola.test/listing/1?from=share', 'ignored'],
  ['https://elsewhere.test/?code=', 'ignored'],
  ['brivola://?code=a', 'code a'],
  ['EXP+BRIVOLA:///?code=a%2Bb+c', 'code a+b c'],
  ['https://me@BRIVOLA.test:8443/?code=a#code=b#code=c', 'code b'],
  ['http://127.0.0.1:8081/?error_code=&error=denied&code=a', 'code a'],
  ['brivola://auth?code=a', UNTRUSTED],
  ['brivola:///listing?code=a', UNTRUSTED],
  ['http://brivola.test/?code=a', UNTRUSTED],
  ['https://brivola.test@elsewhere.test/?code=a', UNTRUSTED],
  ['https://brivola.test.elsewhere.test/?error=denied', UNTRUSTED],
  ['constructor://localhost/?code=a', UNTRUSTED],
  ['?code=a', UNTRUSTED],
  ['brivola://?error=denied&error_code=otp_expired&code=a', 'error otp_expired'],
  ['brivola://?error=not+today', 'error oauth_callback_error'],
  ['http://localhost/#access_token=a&refresh_token=b', 'error auth_callback_pkce_required'],
])('%s', (address, meaning) =>
  expect(Object.values(parseAuthCallbackUrl(address)).join(' ')).toBe(meaning),
);
