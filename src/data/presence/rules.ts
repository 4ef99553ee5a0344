import type { Language, Translate } from '@/ui/i18n';

export type PresenceRow = { user_id: string; last_seen_at: string; online_until: string };

// The hosted service accepts a channel for 70 people or more, and then tells it nothing.
const USERS_PER_CHUNK = 50;
const MINUTE_MS = 60_000;
const DAYS_BEFORE_DATE = 7;

export function isPresenceOnline(row?: PresenceRow | null, now = Date.now()): boolean {
  if (!row) return false;
  const onlineUntil = new Date(row.online_until).getTime();
  return onlineUntil > new Date(row.last_seen_at).getTime() && onlineUntil > now;
}

/** "Online", or when the person was last seen; undefined when nothing is known. */
export function formatPresenceStatus(
  row: PresenceRow | null | undefined,
  language: Language,
  translate: Translate,
  now = Date.now(),
): string | undefined {
  if (!row) return undefined;
  if (isPresenceOnline(row, now)) return translate('presence.online');

  const seenAt = new Date(row.last_seen_at);
  const minutes = Math.floor(Math.max(0, now - seenAt.getTime()) / MINUTE_MS);
  const hours = Math.floor(minutes / 60);
  const days = Math.floor(hours / 24);
  if (minutes < 1) return translate('presence.justNow');
  if (hours < 1) return translate('presence.minutes', { count: minutes });
  if (days < 1) return translate('presence.hours', { count: hours });
  if (days < DAYS_BEFORE_DATE) return translate('presence.days', { count: days });
  const isThisYear = seenAt.getFullYear() === new Date(now).getFullYear();
  return translate('presence.dateTime', {
    date: seenAt.toLocaleDateString(language, {
      day: 'numeric',
      month: 'short',
      year: isThisYear ? undefined : 'numeric',
    }),
    time: seenAt.toLocaleTimeString(language, { hour: '2-digit', minute: '2-digit' }),
  });
}

/** Each person once, always in the same order, so that equal sets share what was read. */
export const canonicalUserIds = (userIds: readonly string[]) =>
  [...new Set(userIds.filter(Boolean))].sort();

export function chunkPresenceUserIds(userIds: readonly string[]): string[][] {
  const ids = canonicalUserIds(userIds);
  const chunkCount = Math.ceil(ids.length / USERS_PER_CHUNK);
  return Array.from({ length: chunkCount }, (_, chunk) =>
    ids.slice(chunk * USERS_PER_CHUNK, (chunk + 1) * USERS_PER_CHUNK),
  );
}

/** How long what was judged at `shownAt` stays true: until an online time or the minute ends. */
export function timeToNextChange(rows: readonly PresenceRow[], now: number, shownAt = now): number {
  const ends = rows
    .map((row) => new Date(row.online_until).getTime())
    .filter((onlineUntil) => onlineUntil > shownAt);
  const nextEnd = Math.min(...ends) - now + 25;
  return Math.max(50, Math.min(nextEnd, MINUTE_MS - (now % MINUTE_MS)));
}
