import type { Session } from '@supabase/supabase-js';

import { sessionIdOf } from '@/data/session/recovery';

const LIFE_MS = 15 * 60_000;

let proof: { password: string; sessionId?: string; until: number } | null = null;

/**
 * The current password, as it was proved for a change. Until the change has an answer either of the two may
 * be in force, and whoever tries again couldn't prove the former one.
 */
export const provedPassword = {
  remember(password: string, session: Session | null) {
    proof = { password, sessionId: sessionIdOf(session), until: Date.now() + LIFE_MS };
  },
  matches: (password: string, session: Session | null) =>
    proof !== null &&
    proof.password === password &&
    proof.sessionId === sessionIdOf(session) &&
    proof.until > Date.now(),
  forget() {
    proof = null;
  },
};
