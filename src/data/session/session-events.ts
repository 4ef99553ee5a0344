import type { AuthChangeEvent, Session } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';

export type SessionListener = (event: AuthChangeEvent, session: Session | null) => void;

/** Hands over the client's events; the answer ends that. */
export function onSessionEvent(listener: SessionListener): () => void {
  const { data } = supabase.auth.onAuthStateChange(listener);
  return () => data.subscription.unsubscribe();
}
