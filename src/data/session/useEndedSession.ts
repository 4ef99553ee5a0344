import { useEffect } from 'react';
import { AppState } from 'react-native';

import { supabase } from '@/data/backend';

import { onSessionEvent } from './session-events';
import { signOutLocally } from './sign-out-locally';

const GONE = ['user_not_found', 'user_banned'];

/**
 * Drops a session that the auth service doesn't know any more. One whose address or number has changed, on
 * another device or by a mailed link, is renewed.
 */
export async function signOutIfEnded() {
  const { auth } = supabase;
  const { session } = (await auth.getSession()).data;
  if (!session) return;
  // An unknown session is dropped by the client itself, an unknown person's isn't.
  const { data, error } = await auth.getUser();
  if (GONE.includes(error?.code ?? '')) return signOutLocally();
  const { email, phone } = session.user;
  if (data.user && (data.user.email !== email || data.user.phone !== phone)) {
    await auth.refreshSession();
  }
}

/** Ends with the next log-in and tells whose it was. */
export const whenSignedIn = () =>
  new Promise<string>((resolve) => {
    const stop = onSessionEvent((_, session) => {
      if (!session) return;
      stop();
      resolve(session.user.id);
    });
  });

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
