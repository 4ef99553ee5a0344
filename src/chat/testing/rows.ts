import type { Message } from '@/data/conversations/records';

import { createDraft } from '../sending/drafts';

/** A stored text whose id is its body. */
export function storedMessage(body: string, createdAt: string, fields?: Partial<Message>): Message {
  const { localStatus, storedId, payload, ...columns } = createDraft('chat', 'ana', {
    kind: 'text',
    body,
  });
  return { ...columns, id: body, created_at: new Date(createdAt).toISOString(), ...fields };
}
