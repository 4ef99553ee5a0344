import type { AuthChangeEvent, Session } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';

export type SessionListener = (event: AuthChangeEvent, session: Session | null) => void;

/**
 * Hands over the client's events; the answer ends that. The first one only repeats what is stored,
 * or names nobody when that couldn't be renewed.
 */
export function onSessionEvent(listener: SessionListener): () => void {
  const { data } = supabase.auth.onAuthStateChange((event, session) => {
    if (event !== 'INITIAL_SESSION') listener(event, session);
  });
  return () => data.subscription.unsubscribe();
}
