import { answer, route, router } from '../testing/surroundings';

import { act, render, renderHook, screen } from '@testing-library/react-native';

import { authRedirectUrl } from '@/data/backend';

import type { Contact } from '../contact';
import { button, passCaptcha, passSeconds, press, type } from '../testing/person';
import { useEnterCode, type CodeMode } from './one-time-code';
import { VerifyOtpScreen } from './VerifyOtpScreen';

const CODE = 'Verification code';
const PHONE = { phone: '+525512345678' };
const EMAIL = { email: 'ana@example.com' };

async function open(contact: Contact, mode: CodeMode) {
  renderHook(useEnterCode).result.current(contact, mode);
  router.push.mockClear();
  route.params = { mode };
  render(<VerifyOtpScreen />);
  await passSeconds(0);
}

test('the field takes the code of a text message', async () => {
  await open(PHONE, 'login');
  expect(screen.getByLabelText(CODE).props).toMatchObject({
    autoFocus: true,
    keyboardType: 'number-pad',
    autoComplete: 'sms-otp',
    textContentType: 'oneTimeCode',
  });
});

test('six new digits are tried by themselves, the same six only by the button', async () => {
  const verify = answer('verifyOtp', { message: 'Token has expired or is invalid' });
  await open(PHONE, 'login');
  await type(CODE, '12345');
  expect(button('Verify')).toBeDisabled();
  await type(CODE, '123456');
  expect(screen.getByText('Incorrect or expired code. Request a new one.')).toBeTruthy();
  for (const text of ['1234567', '12345', '123456']) await type(CODE, text);
  expect(verify).toHaveBeenCalledTimes(1);

  await press('Verify');
  await type(CODE, '123456Your code is 654 321, for 10 minutes');
  expect(verify.mock.calls).toEqual(
    ['123456', '123456', '654321'].map((token) => [{ ...PHONE, token, type: 'sms' }]),
  );
});

test('a code that is corrected during the check of the mistyped one is checked too', async () => {
  const wrong = 'Incorrect or expired code. Request a new one.';
  const refusal = { data: {}, error: { message: 'Token has expired or is invalid' } } as never;
  const refuse: (() => void)[] = [];
  const verify = answer('verifyOtp').mockImplementation(
    () => new Promise((resolve) => refuse.push(() => resolve(refusal))),
  );
  const checked = () => verify.mock.calls.map(([code]) => (code as { token: string }).token);
  await open(PHONE, 'login');
  for (const text of ['123456', '12345', '123457']) await type(CODE, text);
  expect(checked()).toEqual(['123456']);
  await act(async () => refuse[0]!());
  expect(checked()).toEqual(['123456', '123457']);

  await type(CODE, '12345');
  await act(async () => refuse[1]!());
  expect(screen.queryByText(wrong)).toBeNull();
  await type(CODE, '123458');
  await act(async () => refuse[2]!());
  expect(checked()).toEqual(['123456', '123457', '123458']);
  expect(screen.getByText(wrong)).toBeTruthy();
});

test.each([
  [true, []],
  [undefined, [['/(tabs)/profile']]],
])('with pending_signup %s a right code leads to %j', async (pending_signup, closed) => {
  answer('verifyOtp', null, { user: { id: 'ana', user_metadata: { pending_signup } } });
  await open(EMAIL, 'signup');
  await type(CODE, '123456');
  expect(router.dismissTo.mock.calls).toEqual(closed);
  expect(router.push).not.toHaveBeenCalled();
});

test.each([
  { contact: PHONE, mode: 'login', wait: 30, options: { shouldCreateUser: false } },
  {
    contact: EMAIL,
    mode: 'signup',
    wait: 60,
    options: {
      shouldCreateUser: true,
      data: { pending_signup: true },
      emailRedirectTo: `${authRedirectUrl()}?link=signup`,
    },
  },
] as const)('$mode resends after $wait seconds', async ({ contact, mode, wait, options }) => {
  const resend = answer('signInWithOtp', { code: 'over_sms_send_rate_limit' });
  await open(contact, mode);
  await passSeconds(wait - 6);
  expect(screen.queryByTestId('web-view')).toBeNull();
  await passSeconds(1);
  await passCaptcha('first');
  expect(button('Resend in 5s')).toBeDisabled();
  await passSeconds(5);
  await press('Resend code');
  expect(screen.getByText(/^Too many attempts/)).toBeTruthy();
  expect(button('Resend code')).toBeDisabled();

  answer('signInWithOtp');
  await passCaptcha('second');
  await press('Resend code');
  expect(resend).toHaveBeenLastCalledWith({
    ...contact,
    options: { ...options, captchaToken: 'second' },
  });
  expect(button(`Resend in ${wait}s`)).toBeDisabled();
  expect(screen.queryByText(/^Too many attempts/)).toBeNull();
});
