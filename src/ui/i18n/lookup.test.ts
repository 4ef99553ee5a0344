import { en } from './en';
import { es } from './es';
import { lookUp } from './lookup';

const placeholders = (text: string) => [...text.matchAll(/\{\{(\w+)\}\}/g)].map((m) => m[1]).sort();

test('both tables hold the same keys with the same placeholders and no empty text', () => {
  expect(Object.keys(es)).toEqual(Object.keys(en));
  for (const [key, text] of Object.entries(en)) {
    const spanish = es[key as keyof typeof es];
    expect([key, text.trim() !== '', spanish.trim() !== '']).toEqual([key, true, true]);
    expect([key, placeholders(spanish)]).toEqual([key, placeholders(text)]);
  }
});

test.each([
  ['favorites.countAccessible', { count: 0 }, en['favorites.countAccessible_other']],
  ['favorites.countAccessible', { count: 1 }, en['favorites.countAccessible_one']],
  ['offers.expiresInHours', { count: 1 }, en['offers.expiresInHours_one']],
  ['offers.expiresInHours', { count: 5 }, en['offers.expiresInHours']],
  [
    'notifications.types.report_resolved.body',
    { context: 'actioned', count: 1 },
    en['notifications.types.report_resolved.body_actioned'],
  ],
  [
    'notifications.types.report_resolved.body',
    { context: 'surprise' },
    en['notifications.types.report_resolved.body'],
  ],
])('%s with %j', (key, values, text) => {
  const count = 'count' in values ? String(values.count) : '';
  expect(lookUp('en', key, values)).toBe(
    text.replaceAll('{{count}}', count).replace(/\{\{\w+\}\}/g, ''),
  );
});

test('values are inserted as they are, never expanded again', () => {
  const actorName = 'A & B $& {{listingTitle}}';
  const text = lookUp('en', 'notifications.types.offer_accepted.body', {
    actorName,
    listingTitle: 'x',
  });
  expect(text).toContain(actorName);
});

test('words from the server that no table knows give an empty text', () => {
  expect(lookUp('es-MX', 'listing.statuses.__proto__')).toBe('');
  expect(lookUp('es-MX', 'constructor')).toBe('');
  expect(lookUp('es-MX', 'listing.statuses')).toBe('');
});
