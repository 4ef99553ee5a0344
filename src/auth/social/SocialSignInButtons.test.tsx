import { answer, router } from '../testing/surroundings';

import { GoogleSignin } from '@react-native-google-signin/google-signin';
import { render, screen } from '@testing-library/react-native';
import Constants, { ExecutionEnvironment } from 'expo-constants';
import { openAuthSessionAsync } from 'expo-web-browser';
import { Platform } from 'react-native';

import { authRedirectUrl } from '@/data/backend';
import { reportError } from '@/data/crash-reports';
import { settings } from '@/settings';

import { button, passSeconds, press } from '../testing/person';
import { SocialSignInButtons } from './SocialSignInButtons';

jest.mock('@/data/crash-reports', () => ({ reportError: jest.fn() }));
jest.mock('expo-web-browser', () => ({ openAuthSessionAsync: jest.fn() }));
jest.mock('@react-native-google-signin/google-signin', () => ({
  GoogleSignin: {
    configure: jest.fn(),
    hasPlayServices: jest.fn(),
    signIn: jest.fn(),
    signOut: jest.fn(),
  },
}));

afterEach(() => jest.restoreAllMocks());

const GOOGLE = 'Continue with Google';
const APPLE = 'Continue with Apple';
const onError = jest.fn();

async function show({
  googleWebClientId = 'web-id',
  client = ExecutionEnvironment.Bare,
  ios = '',
} = {}) {
  if (ios) jest.replaceProperty(Platform, 'OS', 'ios');
  if (ios) Object.defineProperty(Platform, 'Version', { value: ios, configurable: true });
  Object.assign(settings, { googleWebClientId });
  Constants.executionEnvironment = client;
  render(<SocialSignInButtons onError={onError} />);
  await passSeconds(0);
}

const googleAnswers = (outcome: object) =>
  jest.mocked(GoogleSignin.signIn).mockResolvedValue(outcome as never);
const browserAnswers = (outcome: object) =>
  jest.mocked(openAuthSessionAsync).mockResolvedValue(outcome as never);

/** What came of an attempt: signed in, nothing, or the code that was reported with its failure. */
function outcome() {
  const reports = jest.mocked(reportError).mock.calls;
  expect(onError).toHaveBeenCalledTimes(reports.length);
  if (router.dismissTo.mock.calls.length > 0) return 'signed in';
  return reports[0]?.[1]?.extra?.code ?? 'nothing';
}

test.each([
  [{}, [GOOGLE, APPLE]],
  [{ googleWebClientId: '' }, [APPLE]],
  [{ ios: '17.3.1' }, [GOOGLE]],
  [{ ios: '17.4' }, [GOOGLE, APPLE]],
  [{ client: ExecutionEnvironment.StoreClient }, []],
])('with %j the choice is %j', async (surroundings, titles) => {
  await show(surroundings);
  expect(screen.queryAllByText(/^Continue/).map(({ children }) => children[0])).toEqual(titles);
  expect(screen.queryByText('or continue with') !== null).toBe(titles.length > 0);
});

test.each([
  ['signed in', { type: 'success', data: { idToken: 'token' } }, null],
  ['nothing', { type: 'cancelled' }, null],
  ['google_id_token_missing', { type: 'success', data: { idToken: null } }, null],
  ['bad_jwt', { type: 'success', data: { idToken: 'token' } }, { code: 'bad_jwt' }],
])('Google: %s', async (expected, picked, refusal) => {
  googleAnswers(picked);
  answer('signInWithIdToken', refusal);
  await show();
  await press(GOOGLE);
  expect(outcome()).toBe(expected);
  expect(button(GOOGLE)).toBeEnabled();
});

test('a phone without Google services reports that, and nothing about the person', async () => {
  const missing = { code: 'PLAY_SERVICES_NOT_AVAILABLE' };
  jest.mocked(GoogleSignin.hasPlayServices).mockRejectedValueOnce(missing);
  await show();
  await press(GOOGLE);
  expect(GoogleSignin.signIn).not.toHaveBeenCalled();
  expect(jest.mocked(reportError).mock.calls).toEqual([
    [missing, { tags: { authProvider: 'google', platform: 'android' }, extra: missing }],
  ]);
});

const returned = (query: string, url = authRedirectUrl()) => ({
  type: 'success',
  url: url + query,
});

test.each([
  ['signed in', returned('?code=abc')],
  ['nothing', { type: 'cancel' }],
  ['nothing', { type: 'dismiss' }],
  ['apple_oauth_browser_incomplete', { type: 'locked' }],
  ['apple_oauth_session_missing', returned('')],
  ['access_denied', returned('?error=access_denied')],
  ['auth_callback_untrusted_origin', returned('?code=abc', 'https://elsewhere.example/')],
])('Apple: %s after %j', async (expected, browser) => {
  answer('signInWithOAuth', null, { url: 'https://backend.example/authorize' });
  answer('exchangeCodeForSession');
  browserAnswers(browser);
  await show();
  await press(APPLE);
  expect(outcome()).toBe(expected);
});

test('one attempt runs at a time', async () => {
  googleAnswers(new Promise(() => {}));
  await show();
  await press(GOOGLE);
  expect(button(GOOGLE)).toBeDisabled();
  expect(button(APPLE)).toBeDisabled();
});
