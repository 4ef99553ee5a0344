import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';

const STORAGE_KEY = 'brivola:password-recovery';
const LIFE_MS = 15 * 60_000;

type Claims = { session_id?: string; iat?: number };

function claimsOf(session: Session | null): Claims {
  try {
    const claims = session!.access_token.split('.')[1]!.replace(/-/g, '+').replace(/_/g, '/');
    return JSON.parse(atob(claims));
  } catch {
    return {};
  }
}

/** The same through every renewal of a session, and another with each sign-in. */
export const sessionIdOf = (session: Session | null) => claimsOf(session).session_id;

/** When its token was made, by the service's clock. */
export const renewalTimeOf = (session: Session | null) => claimsOf(session).iat ?? 0;

/** Lets the new-password form outlast a reload: the link that led to it serves only once. */
export function rememberRecovery(session: Session | null) {
  const recovery = { sessionId: sessionIdOf(session), until: Date.now() + LIFE_MS };
  AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(recovery)).catch(() => undefined);
}

export const forgetRecovery = () =>
  void AsyncStorage.removeItem(STORAGE_KEY).catch(() => undefined);

/** The session that came by a recovery link a short while ago, and has set no password since. */
export async function recoveringSessionId(): Promise<string | undefined> {
  try {
    const recovery = JSON.parse((await AsyncStorage.getItem(STORAGE_KEY)) ?? 'null');
    return recovery?.until > Date.now() ? recovery.sessionId : undefined;
  } catch {
    return undefined;
  }
}
