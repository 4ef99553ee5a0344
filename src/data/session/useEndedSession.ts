import { useEffect } from 'react';
import { AppState } from 'react-native';

import { supabase } from '@/data/backend';
import { fetchInTime } from '@/data/backend/time-limit';
import { settings } from '@/settings';

import { signOutLocally } from './sign-out-locally';

const GONE = ['session_not_found', 'user_not_found', 'user_banned'];

const currentToken = async () => (await supabase.auth.getSession()).data.session?.access_token;

/** Drops a session that the auth service doesn't know any more, and tells whether it did. */
export async function signOutIfEnded() {
  const token = await currentToken();
  if (!token) return false;
  // On a refusal the client's own call would drop whatever session it holds by then, also a new one.
  const response = await fetchInTime(`${settings.backendUrl}/auth/v1/user`, {
    headers: { apikey: settings.backendKey, authorization: `Bearer ${token}` },
  });
  if (response.ok) return false;
  const { error_code: reason } = (await response.json()) as { error_code: string };
  const hasEnded = GONE.includes(reason) && token === (await currentToken());
  if (hasEnded) await signOutLocally();
  return hasEnded;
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
