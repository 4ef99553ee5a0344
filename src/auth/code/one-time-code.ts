import { router } from 'expo-router';

import { supabase } from '@/data/backend';
import { requestLink } from '@/data/session/mailed-links';
import { useWhileShown } from '@/ui/navigation';

import type { Contact } from '../contact';
import { isTooSoon } from '../errors';

export type CodeMode = 'signup' | 'login';

/**
 * Asks for a code, and answers the error if none is on its way. Signing up makes the account, which
 * stays pending until it has a password.
 */
export async function requestCode(contact: Contact, mode: CodeMode, captchaToken?: string) {
  const { error } = await send(contact, mode, captchaToken);
  // The last code went out less than a minute ago and is waiting, perhaps for a page since reloaded.
  return isTooSoon(error) ? null : error;
}

function send(contact: Contact, mode: CodeMode, captchaToken?: string) {
  const account =
    mode === 'signup'
      ? { shouldCreateUser: true, data: { pending_signup: true } }
      : { shouldCreateUser: false };
  const options = { ...account, captchaToken };
  if (contact.phone !== undefined)
    return supabase.auth.signInWithOtp({ phone: contact.phone, options });
  const { email } = contact;
  return requestLink('signup', (emailRedirectTo) =>
    supabase.auth.signInWithOtp({ email, options: { ...options, emailRedirectTo } }),
  );
}

export const verifyCode = (contact: Contact, token: string) =>
  supabase.auth.verifyOtp(
    contact.phone === undefined
      ? { email: contact.email, token, type: 'email' }
      : { phone: contact.phone, token, type: 'sms' },
  );

// Not a parameter of the route: a browser would show it in its address bar and keep it in its history.
let recipient: Contact | null = null;

export const getCodeRecipient = () => recipient;

export function forgetCodeRecipient() {
  recipient = null;
}

/** Opens the screen that asks for the code just sent, unless the person has left already. */
export function useEnterCode() {
  const whileShown = useWhileShown();
  return (contact: Contact, mode: CodeMode) =>
    void whileShown(() => {
      recipient = contact;
      router.push({ pathname: '/(auth)/verify-otp', params: { mode } });
    });
}
