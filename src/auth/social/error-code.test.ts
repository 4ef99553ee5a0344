import { getSocialSignInErrorCode } from './error-code';

test.each([
  [new Error('apple_oauth_session_missing'), 'apple_oauth_session_missing'],
  [new Error('Somebody at ana@example.com'), undefined],
  [{ code: 12501 }, '12501'],
  [{ code: ' bad_jwt ' }, 'bad_jwt'],
  [Object.assign(new Error('bad_jwt'), { code: undefined }), undefined],
  [{ code: 'x'.repeat(65) }, undefined],
  ['bad_jwt', undefined],
  [null, undefined],
])('case %#', (cause, code) => {
  expect(getSocialSignInErrorCode(cause)).toBe(code);
});
