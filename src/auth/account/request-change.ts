import { supabase } from '@/data/backend';

import type { Contact } from '../contact';
import { isTooSoon } from '../errors';

/** Asks for another address or number, and answers the error if no message is on its way there. */
export async function requestChange(contact: Contact, emailRedirectTo?: string) {
  const { error } = await supabase.auth.updateUser(contact, { emailRedirectTo });
  if (!isTooSoon(error)) return error;
  // One went out a moment ago. Where it went to the same place, only its answer was lost.
  const { user } = (await supabase.auth.refreshSession()).data;
  const isOnItsWay =
    contact.phone === undefined
      ? user?.new_email === contact.email.toLowerCase()
      : `+${user?.new_phone}` === contact.phone;
  return isOnItsWay ? null : error;
}
