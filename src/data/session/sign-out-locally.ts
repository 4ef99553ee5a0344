import { supabase } from '@/data/backend';

/** Drops this device's session, also without a network. */
export async function signOutLocally() {
  const { error } = await supabase.auth.signOut({ scope: 'local' });
  // Even for this scope the client asks the server first, and keeps the session when that fails.
  if (error) await supabase.auth['_removeSession']();
}
