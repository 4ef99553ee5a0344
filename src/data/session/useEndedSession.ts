import { useEffect } from 'react';
import { AppState } from 'react-native';

import { supabase } from '@/data/backend';
import { fetchInTime } from '@/data/backend/time-limit';
import { settings } from '@/settings';

import { signOutLocally } from './sign-out-locally';

const GONE = ['session_not_found', 'user_not_found', 'user_banned'];

const currentSession = async () => (await supabase.auth.getSession()).data.session;

/**
 * Drops a session that the auth service doesn't know any more, and tells whether nobody is signed in now.
 * One whose address or number has changed, on another device or by a mailed link, is renewed.
 */
export async function signOutIfEnded() {
  const session = await currentSession();
  if (!session) return true;
  // On a refusal the client's own call would drop whatever session it holds by then, also a new one.
  const response = await fetchInTime(`${settings.backendUrl}/auth/v1/user`, {
    headers: { apikey: settings.backendKey, authorization: `Bearer ${session.access_token}` },
  });
  const answer = await response.json();
  if (session.access_token !== (await currentSession())?.access_token) return false;
  if (GONE.includes(answer.error_code)) {
    await signOutLocally();
    return true;
  }
  const { email, phone } = session.user;
  if (response.ok && (answer.email !== email || answer.phone !== phone)) {
    await supabase.auth.refreshSession();
  }
  return false;
}

/**
 * A token outlives its session by up to an hour. So that a new password or a deleted account counts
 * here too, the auth service is asked at the start and on each return; no answer changes nothing.
 */
export function useEndedSession() {
  useEffect(() => {
    const check = () => void signOutIfEnded().catch(() => undefined);
    check();
    const changes = AppState.addEventListener('change', (state) => {
      if (state === 'active') check();
    });
    return () => changes.remove();
  }, []);
}
