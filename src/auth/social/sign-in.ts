import Constants, { ExecutionEnvironment } from 'expo-constants';
import { openAuthSessionAsync } from 'expo-web-browser';
import { Platform } from 'react-native';

import { authRedirectUrl, supabase } from '@/data/backend';
import { createSessionFromUrl } from '@/data/session/callback';
import { appleRedirectUrl } from '@/data/session/mailed-links';
import { settings } from '@/settings';

type SocialSignInResult =
  { status: 'success' } | { status: 'cancelled' } | { status: 'error'; cause: unknown };

// The store's generic client for trying out apps has neither Google's module nor our links.
const isPreviewClient = () => Constants.executionEnvironment === ExecutionEnvironment.StoreClient;

// Before that, the system's browser can't hand an https address back to the app.
const FIRST_IOS_WITH_APPLE = 17.4;

export const isAppleSignInAvailable = async () =>
  !isPreviewClient() &&
  (Platform.OS !== 'ios' || Number.parseFloat(Platform.Version) >= FIRST_IOS_WITH_APPLE);

export const isGoogleSignInAvailable = async () =>
  Platform.OS !== 'web' && !isPreviewClient() && settings.googleWebClientId !== '';

const asResult = (attempt: Promise<SocialSignInResult>) =>
  attempt.catch((cause: unknown): SocialSignInResult => ({ status: 'error', cause }));

/** Signs in with an account of the phone. */
export const signInWithGoogle = () => asResult(startWithGoogle());

async function startWithGoogle(): Promise<SocialSignInResult> {
  const { GoogleSignin } = await import('@react-native-google-signin/google-signin');
  GoogleSignin.configure({
    webClientId: settings.googleWebClientId,
    iosClientId: settings.googleIosClientId || undefined,
  });
  await GoogleSignin.hasPlayServices();
  // Android would take the last account again, unasked, also for the next person on a shared phone.
  await GoogleSignin.signOut();
  const answer = await GoogleSignin.signIn();
  if (answer.type === 'cancelled') return { status: 'cancelled' };
  if (!answer.data.idToken) throw new Error('google_id_token_missing');
  const { error } = await supabase.auth.signInWithIdToken({
    provider: 'google',
    token: answer.data.idToken,
  });
  if (error) throw error;
  return { status: 'success' };
}

export const signInWithApple = () => asResult(startInBrowser('apple'));

/** Lets the provider's own pages sign the person in, and takes the code they come back with. */
async function startInBrowser(provider: 'apple'): Promise<SocialSignInResult> {
  const { data, error } = await supabase.auth.signInWithOAuth({
    provider,
    options: { redirectTo: appleRedirectUrl(), skipBrowserRedirect: true },
  });
  if (error) throw error;
  if (!data.url) throw new Error(`${provider}_oauth_url_missing`);

  const outcome = await openAuthSessionAsync(data.url, authRedirectUrl(), {
    preferUniversalLinks: true,
  });
  if (outcome.type === 'cancel' || outcome.type === 'dismiss') return { status: 'cancelled' };
  if (outcome.type !== 'success') throw new Error(`${provider}_oauth_browser_incomplete`);
  const session = await createSessionFromUrl(outcome.url);
  if (!session) throw new Error(`${provider}_oauth_session_missing`);
  return { status: 'success' };
}
