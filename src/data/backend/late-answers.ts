import type { Session, SupabaseClient } from '@supabase/supabase-js';

import { sessionIdOf } from '@/data/session/recovery';

import { readStoredSession } from './keep-members';

const SENDER_LEFT = 'Network request failed: its sender has left';

/** Whether a request failed for that reason. Sent again, it would be somebody else's. */
export const hasSenderLeft = ({ message }: { message: string }) => message.includes(SENDER_LEFT);

/** A session knows when it was asked for: of two log-ins the later one counts, whichever is answered first. */
type DatedSession = Session & { asked_at?: number };

/**
 * Lets an answer of the auth service count as lost when its sender's session is no longer the stored one.
 * What somebody began who has left would otherwise sign them in again, or go on with the rights of whoever
 * came next. Other requests go on: they carry their sender's token, and a save must not read as lost.
 */
export function dropLateAnswers(auth: SupabaseClient['auth']) {
  const send = auth['fetch'];

  auth['fetch'] = async (address, init) => {
    const sender = await readStoredSession(auth);
    const askedAt = Date.now();
    async function checkSender() {
      const present: DatedSession | null = await readStoredSession(auth);
      const hasLeft = sender
        ? sessionIdOf(present) !== sessionIdOf(sender)
        : (present?.asked_at ?? 0) > askedAt;
      if (hasLeft) throw new TypeError(SENDER_LEFT);
    }
    const response = await send(address, init).finally(checkSender);
    const read = response.json.bind(response);
    response.json = async () => {
      const answer = await read().finally(checkSender);
      return answer?.access_token ? { ...answer, asked_at: askedAt } : answer;
    };
    return response;
  };
}
