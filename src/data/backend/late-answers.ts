import type { SupabaseClient } from '@supabase/supabase-js';

import { sessionIdOf } from '@/data/session/recovery';

import { readStoredSession } from './keep-members';

const SENDER_LEFT = 'Network request failed: its sender has left';

/** Whether a request failed for that reason. Sent again, it would be somebody else's. */
export const hasSenderLeft = ({ message }: { message: string }) => message.includes(SENDER_LEFT);

/**
 * Lets an answer of the auth service count as lost when its sender's session is no longer the stored one.
 * What somebody began who has left would otherwise sign them in again, or go on with the rights of whoever
 * came next. Other requests go on: they carry their sender's token, and a save must not read as lost.
 */
export function dropLateAnswers(auth: SupabaseClient['auth']) {
  const send = auth['fetch'];
  const readSender = async () => sessionIdOf(await readStoredSession(auth));

  auth['fetch'] = async (address, init) => {
    const sender = await readSender();
    const checkSender = async () => {
      if ((await readSender()) !== sender) throw new TypeError(SENDER_LEFT);
    };
    const response = await send(address, init).finally(checkSender);
    const read = response.json.bind(response);
    response.json = () => read().finally(checkSender);
    return response;
  };
}
