import { isAuthRetryableFetchError } from '@supabase/supabase-js';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { hasSenderLeft } from '@/data/backend/late-answers';

export const MIN_PASSWORD_LENGTH = 8;

export const newPassword = z.string().min(MIN_PASSWORD_LENGTH, 'auth.errors.passwordMin');

/** A new password and its repetition; a difference is reported also when it is too short. */
export const passwordTwice = z
  .object({ password: newPassword, confirm: z.string() })
  .refine(({ password, confirm }) => password === confirm, {
    path: ['confirm'],
    error: 'auth.errors.passwordMismatch',
  });

/** Answers the error, if any. Where only the answer was lost, a second try finds the password stored. */
export async function storePassword(password: string) {
  const first = await supabase.auth.updateUser({ password });
  if (!isAuthRetryableFetchError(first.error) || hasSenderLeft(first.error)) return first.error;
  const { error } = await supabase.auth.updateUser({ password });
  return error?.code === 'same_password' ? null : error;
}
