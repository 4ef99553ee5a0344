import { z } from 'zod';

/** Where one-time codes go. */
export type Contact = { email: string; phone?: undefined } | { phone: string; email?: undefined };

export const PHONE_PREFIX = '+52';
export const PHONE_LENGTH = 10;

// Many address books still have the 1 that mobile numbers once needed after the country's prefix.
const MEXICAN_NUMBER = /^(?:\+?521?)?(\d{10})$/;

/** The ten digits of a number field; autofill brings the country's prefix along. */
export function nationalDigits(text: string) {
  const digits = text.replace(/\D/g, '');
  return (MEXICAN_NUMBER.exec(digits)?.[1] ?? digits).slice(0, PHONE_LENGTH);
}

export const isEmail = (text: string) => z.email().safeParse(text).success;

// A phone's keyboard puts a space behind the address that it completes.
export const emailForm = z.object({
  email: z.string().trim().pipe(z.email('auth.errors.invalidEmail')),
});

/** Reads an e-mail address or a Mexican phone number in any of the ways people write them. */
export function parseContact(text: string): Contact | null {
  const trimmed = text.trim();
  const digits = MEXICAN_NUMBER.exec(trimmed.replace(/[\s().-]/g, ''))?.[1];
  if (digits) return { phone: PHONE_PREFIX + digits };
  return isEmail(trimmed) ? { email: trimmed } : null;
}
