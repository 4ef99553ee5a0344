import { isAuthRetryableFetchError } from '@supabase/supabase-js';

import type { TextKey, Translate } from '@/ui/i18n';

type AuthFailure = { code?: string; message?: string } | null | undefined;

/** Matches when any one of its parts does. */
export type AuthErrorRule = {
  code?: string | readonly string[];
  codePrefix?: string;
  /** Part of the error's message. */
  message?: string | readonly string[];
  key: TextKey;
};

const TOO_SOON = 'security purposes';

/** Whether a message was refused only because one like it was sent a moment ago. */
export const isTooSoon = (error: AuthFailure) => error?.message?.includes(TOO_SOON) ?? false;

const SHARED_RULES: readonly AuthErrorRule[] = [
  { code: 'captcha_failed', key: 'auth.errors.captchaFailed' },
  { message: TOO_SOON, codePrefix: 'over_', key: 'auth.errors.otpRateLimited' },
  { code: 'sms_send_failed', key: 'auth.errors.smsUnavailable' },
  { code: 'email_address_invalid', key: 'auth.errors.invalidEmail' },
];

/** For requests that set a password. */
export const PASSWORD_RULES: readonly AuthErrorRule[] = [
  { code: 'weak_password', key: 'auth.errors.passwordMin' },
  { message: 'should be different', key: 'auth.errors.samePassword' },
];

const asList = (value: string | readonly string[] = []) => [value].flat();

type Options = { rules?: readonly AuthErrorRule[]; fallback?: TextKey };

/** The text for an error of the auth service: shared rules first, then the caller's, in order. */
export function mapAuthError(
  error: AuthFailure,
  translate: Translate,
  { rules = [], fallback = 'auth.errors.generic' }: Options = {},
): string {
  // A request that nobody answered says nothing about the password or the code in it.
  const isUnanswered = isAuthRetryableFetchError(error);
  const { code = '', message = '' } = error ?? {};
  const rule = [...SHARED_RULES, ...rules].find(
    (each) =>
      asList(each.code).includes(code) ||
      (each.codePrefix !== undefined && code.startsWith(each.codePrefix)) ||
      asList(each.message).some((part) => message.includes(part)),
  );
  return translate(rule?.key ?? (isUnanswered ? 'auth.errors.generic' : fallback));
}
