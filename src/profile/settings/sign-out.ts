import { supabase } from '@/data/backend';
import { readStoredSession } from '@/data/backend/keep-members';
import { leaveCurrentPresence } from '@/data/presence';
import { sessionIdOf } from '@/data/session/recovery';
import { signOutLocally } from '@/data/session/sign-out-locally';
import { unregisterPushToken } from '@/notifications/push-token';

// Whoever closes the app before the end stays signed in.
const PATIENCE_MS = 4000;

/** Ends the person's sessions on every device; without a network, at least the one here. */
export async function signOut() {
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
  const tell = (request: Promise<unknown>) => Promise.race([request.catch(() => {}), patience]);
  const leavingId = sessionIdOf(await readStoredSession(supabase.auth));
  /** Another tab may see the end of the session sooner, and somebody else log in there. */
  const isSomebodyElseHere = async () => {
    const session = await readStoredSession(supabase.auth);
    return session !== null && sessionIdOf(session) !== leavingId;
  };
  // These two need the session.
  await tell(unregisterPushToken());
  await tell(leaveCurrentPresence());
  if (await isSomebodyElseHere()) return;
  const session = await readStoredSession(supabase.auth);
  // The client's own sign-out would also end, when it is answered late, whatever session is here by then.
  if (session) await tell(supabase.auth.admin.signOut(session.access_token));
  if (!(await isSomebodyElseHere())) await signOutLocally();
}
