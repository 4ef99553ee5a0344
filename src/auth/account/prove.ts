import { AuthClient, type Session } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';

const client = new AuthClient({
  url: supabase.auth['url'],
  headers: supabase.auth['headers'],
  fetch: supabase.auth['fetch'],
  storageKey: 'brivola:proof',
  persistSession: false,
  autoRefreshToken: false,
  detectSessionInUrl: false,
});

type Proof = { data: { session: Session | null } };

/**
 * Lets somebody who is signed in prove a number or a password. The service answers with a session of
 * whoever these belong to: it is never the app's, and ends at once.
 */
export async function prove<Answer extends Proof>(
  request: (auth: typeof client) => Promise<Answer>,
) {
  const answer = await request(client);
  const { session } = answer.data;
  if (session) void client.admin.signOut(session.access_token, 'local');
  return answer;
}
