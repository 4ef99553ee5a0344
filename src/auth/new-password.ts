import { z } from 'zod';

export const MIN_PASSWORD_LENGTH = 8;

export const newPassword = z.string().min(MIN_PASSWORD_LENGTH, 'auth.errors.passwordMin');

type TypedTwice = { password: string; confirm: string };

/** For `refine`: reported under the repeated password. */
export const isRepeated = ({ password, confirm }: TypedTwice) => password === confirm;
export const NOT_REPEATED = { path: ['confirm'], error: 'auth.errors.passwordMismatch' };
