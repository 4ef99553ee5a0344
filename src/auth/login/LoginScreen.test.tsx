import { answer, router } from '../testing/surroundings';

import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { button, passCaptcha, passSeconds, press, pressReturn, type } from '../testing/person';
import { LoginScreen } from './LoginScreen';

const choose = (method: string) =>
  act(async () => fireEvent.press(screen.getAllByText(method)[0]!));

const input = (label: string) => screen.getByLabelText(label).props;

async function fillIn(password = 'long enough') {
  render(<LoginScreen />);
  await type('Email', 'Ana@example.com ');
  await type('Password', password);
}

test('each field brings up its keyboard and autofill, and keeps its text out of sight', async () => {
  await fillIn();
  expect(input('Email')).toMatchObject({
    keyboardType: 'email-address',
    autoComplete: 'email',
    textContentType: 'username',
    autoCapitalize: 'none',
    returnKeyType: 'next',
  });
  expect(input('Password')).toMatchObject({
    secureTextEntry: true,
    autoComplete: 'current-password',
    autoCapitalize: 'none',
    autoCorrect: false,
  });
  await choose('Phone');
  await type('Phone', '(55) 1234-5678 9');
  await choose('Email');
  expect(input('Email').value).toBe('Ana@example.com ');
  await choose('Phone');
  expect(input('Phone')).toMatchObject({
    keyboardType: 'number-pad',
    autoComplete: 'tel',
    value: '5512345678',
  });
});

test('only the fields of the chosen method are checked, and nothing is sent while one is wrong', async () => {
  const logIn = answer('signInWithPassword');
  const sendCode = answer('signInWithOtp');
  await fillIn('7 chars');
  await passCaptcha('first');
  await press('Log in');
  expect(screen.getByText('Password must be at least 8 characters')).toBeTruthy();

  await choose('Phone');
  await type('Phone', '551234567');
  await press('Send code');
  expect(screen.getByText('Enter your 10-digit number')).toBeTruthy();
  await type('Phone', '5512345678');
  await press('Send code');

  expect(logIn).not.toHaveBeenCalled();
  expect(sendCode.mock.calls).toEqual([
    [{ phone: '+525512345678', options: { shouldCreateUser: false, captchaToken: 'first' } }],
  ]);
  expect(JSON.stringify(router.push.mock.calls)).not.toContain('5512345678');
});

test('the return key waits for a token, and pressed twice sends once', async () => {
  const logIn = answer('signInWithPassword', { message: 'Invalid login credentials' });
  await fillIn();
  await pressReturn('Password');
  expect(logIn).not.toHaveBeenCalled();
  await passCaptcha('first');
  expect(screen.getByText('Incorrect email or password')).toBeTruthy();
  expect(button('Log in')).toBeDisabled();

  await pressReturn('Password');
  await type('Password', 'typed on after it');
  await passCaptcha('second');
  expect(logIn).toHaveBeenCalledTimes(1);

  await act(async () => {
    fireEvent(screen.getByLabelText('Password'), 'submitEditing');
    fireEvent(screen.getByLabelText('Password'), 'submitEditing');
  });
  await passCaptcha('third');
  expect(logIn.mock.calls).toMatchObject([
    [{ email: 'Ana@example.com', options: { captchaToken: 'first' } }],
    [{ password: 'typed on after it', options: { captchaToken: 'second' } }],
  ]);
});

test('the wait after a resent confirmation runs on through another attempt', async () => {
  answer('signInWithPassword', { message: 'Email not confirmed' });
  answer('resend');
  await fillIn();
  await passCaptcha('first');
  await press('Log in');
  expect(button('Resend confirmation email')).toBeDisabled();
  await passCaptcha('second');
  await press('Resend confirmation email');
  await passCaptcha('third');
  expect(button('Resend in 30s')).toBeDisabled();

  await passSeconds(10);
  await press('Log in');
  await passCaptcha('fourth');
  expect(button('Resend in 20s')).toBeDisabled();
  await passSeconds(20);
  expect(button('Resend confirmation email')).toBeEnabled();
});
