import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';

const STORAGE_KEY = 'brivola:password-recovery';
const LIFE_MS = 15 * 60_000;

/** The same through every renewal of a session, and another with each sign-in. */
export function sessionIdOf(session: Session | null): string | undefined {
  try {
    const claims = session!.access_token.split('.')[1]!.replace(/-/g, '+').replace(/_/g, '/');
    return JSON.parse(atob(claims)).session_id;
  } catch {
    return undefined;
  }
}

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
