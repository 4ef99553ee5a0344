import type { Caller } from './backend.ts';
import { readRows } from './backend.ts';
import { Refusal } from './refusal.ts';

/** Only the buyer and the seller can read a conversation. */
export async function checkConversation(caller: Caller, id: string) {
  const rows = await readRows(caller, 'conversations', { select: 'id', id: `eq.${id}` });
  if (rows.length === 0) throw new Refusal(403, 'not_allowed');
}
