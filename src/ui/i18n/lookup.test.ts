import { en } from './en';
import { lookUp } from './lookup';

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

test('a round million is a plural like any other, and a dollar sign is only a sign', () => {
  expect(lookUp('es-MX', 'search.results', { count: 1_000_000 })).toBe('1000000 resultados');
  expect(
    lookUp('en', 'notifications.types.offer_received.body', {
      actorName: 'Ana',
      amount: 1500,
      listingTitle: '$1',
    }),
  ).toBe('Ana offered $1500 MXN for $1.');
});
