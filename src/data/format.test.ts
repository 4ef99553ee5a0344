import { translatorOf } from '@/ui/i18n';

import {
  firstBySortOrder,
  formatChatTime,
  formatDayLabel,
  formatDistance,
  formatOfferExpiry,
  formatPrice,
  formatPublishedWhen,
  mapWithConcurrency,
  normalizeSortOrder,
  profileName,
} from './format';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const now = new Date(2026, 0, 1, 0, 5).getTime();
const translate = translatorOf('en');

beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test.each([
  ['es-MX', ['Gratis', '$1', '$1,500']],
  ['en', ['Free', 'MX$1', 'MX$1,500']],
] as const)('prices are whole pesos in %s', (language, texts) => {
  expect([0, 1, 1500].map((pesos) => formatPrice(pesos, language))).toEqual(texts);
});

test.each([
  [999, '<1 km'],
  [1000, '1 km'],
  [1499, '1 km'],
  [1500, '2 km'],
])('%d m reads %s', (metres, text) => expect(formatDistance(metres, 'en')).toBe(text));

test('chat times and day labels go by calendar days, across the new year too', () => {
  const lastNight = now - 6 * 60_000;
  const twoDaysAgo = new Date(2025, 11, 30, 12).getTime();
  const chatTime = (time: number) => formatChatTime(time, 'en', translate);
  const dayLabel = (time: number) => formatDayLabel(time, 'en', translate);
  expect(chatTime(lastNight)).toBe('Yesterday');
  expect(chatTime(twoDaysAgo)).toBe('Dec 30, 25');
  expect(dayLabel(now + 2 * HOUR)).toBe('Today');
  expect(dayLabel(now + DAY)).toBe('Friday');
  expect(dayLabel(twoDaysAgo)).toBe('Tuesday');
  expect(dayLabel(new Date(2025, 11, 20).getTime())).toBe('December 20, 2025');
});

test.each([
  [23 * HOUR, 'today'],
  [-DAY, 'today'],
  [2 * DAY, '2 days ago'],
  [7 * DAY, 'last week'],
  [13 * DAY, 'last week'],
  [14 * DAY, '2 weeks ago'],
  [29 * DAY, '4 weeks ago'],
  [30 * DAY, 'on December 2, 2025'],
])('published %d ms ago reads %s', (age, text) =>
  expect(formatPublishedWhen(now - age, 'en')).toBe(text),
);

test.each([
  [59_000, 'Expired'],
  [60_000, 'Expires in 1 min'],
  [5 * HOUR, 'Expires in 5 hours'],
  [DAY, 'Expires in 1 day'],
])('an offer with %d ms left reads %s', (left, text) =>
  expect(formatOfferExpiry(now + left, 'en')).toBe(text),
);

test('a blank display name gives way to the username', () => {
  const person = { avatar_url: null, display_name: '  ', username: ' ana ' };
  expect(profileName(person)).toBe('ana');
  expect(profileName({ ...person, username: null })).toBe('');
  expect(profileName(null)).toBe('');
});

test('ordered lists: the earlier of two equals is first, renumbering leaves the input alone', () => {
  const items = [
    { name: 'a', sort_order: 4 },
    { name: 'b', sort_order: 0 },
    { name: 'c', sort_order: 0 },
  ];
  expect(firstBySortOrder(items)?.name).toBe('b');
  expect(firstBySortOrder([])).toBeUndefined();
  expect(normalizeSortOrder(items).map((item) => [item.name, item.sort_order])).toEqual([
    ['b', 0],
    ['c', 1],
    ['a', 2],
  ]);
  expect(items[0]).toEqual({ name: 'a', sort_order: 4 });
});

describe('mapWithConcurrency', () => {
  beforeEach(() => jest.useRealTimers());
  const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

  test('keeps the order and never runs more than the limit', async () => {
    let running = 0;
    let most = 0;
    const results = await mapWithConcurrency([30, 5, 10, 1], 2, async (ms, index) => {
      most = Math.max(most, ++running);
      await wait(ms);
      running--;
      return index;
    });
    expect([results, most]).toEqual([[0, 1, 2, 3], 2]);
  });

  test('after a failure nothing starts, and the earliest item’s failure is thrown', async () => {
    const started: number[] = [];
    const run = mapWithConcurrency([0, 1, 2, 3, 4, 5], 3, async (item) => {
      started.push(item);
      await wait(item === 1 ? 20 : item === 2 ? 5 : 30);
      if (item === 1 || item === 2) throw new Error(`item ${item}`);
    });
    await expect(run).rejects.toThrow('item 1');
    expect(started).toEqual([0, 1, 2]);
    await expect(mapWithConcurrency([1], 2.5, async () => started.push(9))).rejects.toThrow(
      RangeError,
    );
    expect(started).toHaveLength(3);
  });
});
