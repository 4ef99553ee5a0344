import { supabase } from '@/data/backend';
import type { TablesInsert } from '@/data/backend/database.types';

import { MESSAGE_SELECT, type Message } from './records';

const messages = () => supabase.from('messages');

/** Stores a message once, however often it is sent: its sender has chosen the id. */
export async function insertMessage(
  message: TablesInsert<'messages'> & { id: string },
): Promise<Message> {
  const { data, error } = await messages().insert(message).select(MESSAGE_SELECT).single();
  if (data) return data;
  // It may have arrived, now or at an earlier try, and only the answer was lost.
  const arrived = await messages().select(MESSAGE_SELECT).eq('id', message.id).maybeSingle();
  if (arrived.data) return arrived.data;
  throw error;
}
