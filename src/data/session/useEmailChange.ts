import type { Session } from '@supabase/supabase-js';
import { useEffect } from 'react';
import { AppState } from 'react-native';

import { supabase } from '@/data/backend';

/**
 * Learns that a requested change of address has been confirmed. Its links bring no session: they
 * may be opened on any device, and the client has dropped the verifier that their code needs.
 */
export function useEmailChange(session: Session | null) {
  const isAwaited = Boolean(session?.user.new_email);

  useEffect(() => {
    if (!isAwaited) return;
    void supabase.auth.refreshSession();
    const changes = AppState.addEventListener('change', (state) => {
      if (state === 'active') void supabase.auth.refreshSession();
    });
    return () => changes.remove();
  }, [isAwaited]);
}
