import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import type { TablesInsert } from '@/data/backend/database.types';

import { MESSAGE_SELECT, type Message } from './records';

const messages = () => supabase.from('messages');

/** Stores a message once, however often it is sent: its sender has chosen the id. */
export const insertMessage = (message: TablesInsert<'messages'> & { id: string }) =>
  answerOf<Message>(
    () => messages().insert(message).select(MESSAGE_SELECT).single<Message>(),
    () => messages().select(MESSAGE_SELECT).eq('id', message.id).single<Message>(),
  );
