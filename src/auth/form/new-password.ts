import { isAuthRetryableFetchError, type User } from '@supabase/supabase-js';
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

/**
 * Stores a new password with other data of the account, and answers the error, if any. One that is in force
 * is refused, also when an earlier try has stored it and only its answer was lost: `wasStored` tells which.
 */
export async function storePassword(
  password: string,
  wasStored: (user: User) => boolean,
  data?: object,
) {
  const store = () => supabase.auth.updateUser({ password, data });
  let { error } = await store();
  if (isAuthRetryableFetchError(error) && !hasSenderLeft(error)) ({ error } = await store());
  if (error?.code !== 'same_password') return error;
  const present = await supabase.auth.getUser();
  if (present.error) return present.error;
  if (!wasStored(present.data.user)) return error;
  // Brings the news of the change, which ends a recovery or a sign-up.
  return (await supabase.auth.updateUser({ data })).error;
}
