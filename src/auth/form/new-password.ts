import { z } from 'zod';

export const MIN_PASSWORD_LENGTH = 8;

export const newPassword = z.string().min(MIN_PASSWORD_LENGTH, 'auth.errors.passwordMin');

/** A new password and its repetition; a difference is reported also when it is too short. */
export const passwordTwice = z
  .object({ password: newPassword, confirm: z.string() })
  .refine(({ password, confirm }) => password === confirm, {
    path: ['confirm'],
    error: 'auth.errors.passwordMismatch',
  });
