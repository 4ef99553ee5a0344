import { supabase } from '@/data/backend';
import { leaveCurrentPresence } from '@/data/presence';
import { signOutLocally } from '@/data/session/sign-out-locally';
import { unregisterPushToken } from '@/notifications/push-token';

/** Ends the person's sessions on every device; without a network, at least the one here. */
export async function signOut() {
  // These two need the session.
  await unregisterPushToken().catch(() => {});
  await leaveCurrentPresence().catch(() => {});
  const { error } = await supabase.auth.signOut();
  if (error) await signOutLocally();
}
