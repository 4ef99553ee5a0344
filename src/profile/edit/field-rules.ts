import { isUniqueViolation } from '@/data/backend/already-there';
import { matchErrorCode } from '@/data/backend/error-codes';
import type { TextKey } from '@/ui/i18n';

export const MAX_BIO_LENGTH = 160;

export const USERNAME_PATTERN = /^[a-z0-9_]{3,24}$/;

export const nullableTrimmed = (text: string) => text.trim() || null;

/** White space at the ends is never a change. */
export const profileDraftChanged = (draft: string, stored?: string | null) =>
  nullableTrimmed(draft) !== nullableTrimmed(stored ?? '');

export function usernameErrorText(error: unknown): TextKey {
  if (isUniqueViolation(error)) return 'auth.errors.usernameTaken';
  return (
    matchErrorCode(error, { username_change_cooldown: 'profile.edit.usernameCooldownError' }) ??
    'profile.edit.saveError'
  );
}

/** Begins a new line with the phrase, unless the draft has it already. */
export function appendBioStarter(draft: string, starter: string, limit = MAX_BIO_LENGTH) {
  const base = draft.trimEnd();
  if (base.includes(starter)) return draft;
  return `${base ? `${base}\n` : ''}${starter} `.slice(0, limit);
}
