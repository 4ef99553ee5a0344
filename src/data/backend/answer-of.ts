import { supabase } from '@/data/backend';
import { sessionIdOf } from '@/data/session/recovery';

import { readStoredSession } from './keep-members';

type Reply<Answer> = PromiseLike<
  { data: Answer; error: null } | { data: null; error: { code: string } }
>;

const senderNow = async () => sessionIdOf(await readStoredSession(supabase.auth));

/**
 * What a write answers. A refusal has a code; without one, perhaps only the answer was lost. `again`
 * finds that out: the same call where it may be repeated, or else a read of what it leaves behind.
 * That read also tells when what is refused was done before, perhaps on another device. Once the sender has
 * left, nothing is sent again: it would be done as whoever has come since.
 */
export async function answerOf<Answer>(
  write: () => Reply<Answer>,
  again: () => Reply<Answer> = write,
): Promise<Answer> {
  const sender = await senderNow();
  const first = await write();
  if (!first.error) return first.data;
  const isRefused = Boolean(first.error.code);
  if (isRefused && again === write) throw first.error;
  if ((await senderNow()) !== sender) throw first.error;
  const { data, error } = await again();
  if (error) throw isRefused ? first.error : error;
  return data;
}
