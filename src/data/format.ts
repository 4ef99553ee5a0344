import { translatorOf, type Language, type Translate } from '@/ui/i18n';

/** A timestamp of the backend, or milliseconds since the epoch. */
type Time = string | number;

export type ProfileRef = {
  id?: string;
  username: string | null;
  display_name: string | null;
  avatar_url: string | null;
};

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

const DATE_STYLES = {
  longDate: { day: 'numeric', month: 'long', year: 'numeric' },
  shortDate: { day: 'numeric', month: 'short', year: 'numeric' },
  messageTime: { hour: '2-digit', minute: '2-digit' },
  chatDate: { day: 'numeric', month: 'short' },
  chatDateWithYear: { day: 'numeric', month: 'short', year: '2-digit' },
  weekday: { weekday: 'long' },
  dayLabel: { day: 'numeric', month: 'long' },
} satisfies Record<string, Intl.DateTimeFormatOptions>;

/** Building a locale formatter is slow on phones, so each is kept. */
function kept<Formatter>(build: (key: string) => Formatter) {
  const formatters = new Map<string, Formatter>();
  return (key: string) => {
    const formatter = formatters.get(key) ?? build(key);
    formatters.set(key, formatter);
    return formatter;
  };
}

const priceFormatter = kept(
  (language) =>
    new Intl.NumberFormat(language, {
      style: 'currency',
      currency: 'MXN',
      minimumFractionDigits: 0,
      maximumFractionDigits: 0,
    }),
);
const countFormatter = kept(
  (language) => new Intl.NumberFormat(language, { maximumFractionDigits: 0 }),
);
const dateFormatter = kept((key) => {
  const [language, , style] = key.split(':');
  return new Intl.DateTimeFormat(language, DATE_STYLES[style as keyof typeof DATE_STYLES]);
});

function dateText(time: Time, style: keyof typeof DATE_STYLES, language: Language) {
  const date = new Date(time);
  // A formatter keeps the time zone it was made in; the offset tells when the phone has moved on.
  const offset = new Date().getTimezoneOffset();
  return dateFormatter(`${language}:${offset}:${style}`).format(date);
}

export function formatPrice(pesos: number, language: Language): string {
  if (pesos === 0) return translatorOf(language)('common.free');
  return priceFormatter(language).format(pesos);
}

export const formatCount = (count: number, language: Language) =>
  countFormatter(language).format(count);

export const formatDate = (time: Time, language: Language) => dateText(time, 'longDate', language);

export const formatShortDate = (time: Time, language: Language) =>
  dateText(time, 'shortDate', language);

export const formatMessageTime = (time: Time, language: Language) =>
  dateText(time, 'messageTime', language);

const midnight = (date: Date) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

/** Calendar days from then to today; rounded, since days last 23 or 25 hours when clocks change. */
const daysAgo = (time: Time) =>
  Math.round((midnight(new Date()) - midnight(new Date(time))) / DAY_MS);

const isThisYear = (time: Time) => new Date(time).getFullYear() === new Date().getFullYear();

export const isSameDay = (a: Time, b: Time) => midnight(new Date(a)) === midnight(new Date(b));

export function formatChatTime(time: Time, language: Language, translate: Translate): string {
  const days = daysAgo(time);
  if (days === 0) return dateText(time, 'messageTime', language);
  if (days === 1) return translate('chats.yesterday');
  return dateText(time, isThisYear(time) ? 'chatDate' : 'chatDateWithYear', language);
}

export function formatDayLabel(time: Time, language: Language, translate: Translate): string {
  const days = daysAgo(time);
  if (days === 0) return translate('chats.today');
  if (days === 1) return translate('chats.yesterday');
  if (days < 7) return dateText(time, 'weekday', language);
  return dateText(time, isThisYear(time) ? 'dayLabel' : 'longDate', language);
}

export function formatDistance(metres: number, language: Language): string {
  const translate = translatorOf(language);
  if (metres < 1000) return translate('common.distance.under1km');
  return translate('common.distance.km', { count: Math.round(metres / 1000) });
}

/** How long ago, in whole 24-hour periods, worded to stand inside a sentence. */
export function formatPublishedWhen(time: Time, language: Language): string {
  const translate = translatorOf(language);
  const days = Math.floor((Date.now() - new Date(time).getTime()) / DAY_MS);
  const weeks = Math.floor(days / 7);
  if (days <= 0) return translate('common.published.today');
  if (days === 1) return translate('common.published.yesterday');
  if (days < 7) return translate('common.published.days', { count: days });
  if (weeks === 1) return translate('common.published.lastWeek');
  if (days < 30) return translate('common.published.weeks', { count: weeks });
  return translate('common.publishedOn', { date: formatDate(time, language) });
}

export function formatOfferExpiry(expiresAt: Time, language: Language, now = Date.now()): string {
  const translate = translatorOf(language);
  const minutes = Math.floor((new Date(expiresAt).getTime() - now) / MINUTE_MS);
  const hours = Math.floor(minutes / 60);
  if (minutes <= 0) return translate('offers.statuses.expired');
  if (minutes < 60) return translate('offers.expiresInMinutes', { count: minutes });
  if (hours < 24) return translate('offers.expiresInHours', { count: hours });
  return translate('offers.expiresInDays', { count: Math.floor(hours / 24) });
}

/** What a person is called everywhere in the app; empty when nothing is known. */
export const profileName = (
  profile?: Partial<Pick<ProfileRef, 'display_name' | 'username'>> | null,
): string => profile?.display_name?.trim() || profile?.username?.trim() || '';

type Ordered = { sort_order: number };

export const bySortOrder = (a: Ordered, b: Ordered) => a.sort_order - b.sort_order;

/** The first of an ordered list, such as a listing's cover photo. */
export function firstBySortOrder<Item extends Ordered>(
  items?: readonly Item[] | null,
): Item | undefined {
  return items?.length
    ? items.reduce((first, item) => (item.sort_order < first.sort_order ? item : first))
    : undefined;
}

export const normalizeSortOrder = <Item extends Ordered>(items: readonly Item[]): Item[] =>
  [...items].sort(bySortOrder).map((item, position) => ({ ...item, sort_order: position }));

/**
 * Runs the operation on every item, at most `limit` at a time. After a failure nothing new is
 * started; what runs is waited for, and the failure of the earliest item is thrown.
 */
export async function mapWithConcurrency<Item, Result>(
  items: readonly Item[],
  limit: number,
  operation: (item: Item, index: number) => Promise<Result>,
): Promise<Result[]> {
  if (!Number.isInteger(limit) || limit < 1) {
    throw new RangeError('Concurrency limit must be a positive integer');
  }
  const results = new Array<Result>(items.length);
  const failures: { index: number; error: unknown }[] = [];
  let next = 0;

  async function work() {
    while (next < items.length && failures.length === 0) {
      const index = next++;
      try {
        results[index] = await operation(items[index]!, index);
      } catch (error) {
        failures.push({ index, error });
      }
    }
  }
  await Promise.all(Array.from({ length: Math.min(limit, items.length) }, work));

  const [first] = failures.sort((a, b) => a.index - b.index);
  if (first) throw first.error;
  return results;
}
