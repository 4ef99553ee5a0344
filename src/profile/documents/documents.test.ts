import { readdirSync, readFileSync } from 'node:fs';

import { documentFor, type DocumentKey } from './catalogues';

const SHAPES: [DocumentKey, string][] = [
  ['terms', 'P · P · B4 · P · P B6 · P · P · P · P · P · P · P'],
  ['privacy', 'P · B4 · P B7 P P · P B6 P · P P · P · P · P · P'],
  ['ai', 'P B4 · P P P · P P · P P · P P'],
  ['deleteAccount', 'B3 P · B5 P · P P · P'],
  ['support', 'P · B5 · B3 · P P · P'],
];

const textOf = (key: DocumentKey, language: string) =>
  JSON.stringify(documentFor(key, language).sections);

test.each(SHAPES)('%s has the same blocks and figures in both languages', (key, shape) => {
  for (const language of ['es-MX', 'en']) {
    const { sections, note } = documentFor(key, language);
    const blocksOf = sections.map(({ blocks }) =>
      blocks.map((block) => ('bullets' in block ? `B${block.bullets.length}` : 'P')).join(' '),
    );
    expect(blocksOf.join(' · ')).toBe(shape);
    expect(Boolean(note)).toBe(language === 'en' && key !== 'support');
  }
  expect(textOf(key, 'en').match(/\d+/g)).toEqual(textOf(key, 'es-MX').match(/\d+/g));
});

const MIGRATIONS = readdirSync('supabase/migrations')
  .sort()
  .map((file) => readFileSync(`supabase/migrations/${file}`, 'utf8'))
  .join('\n');

const setting = (name: string) => `'${name}' +then return (\\d+)`;
const pruned = (table: string) => `delete from private.${table}\\s[^;]*interval '(\\d+) days'`;

test.each<[DocumentKey, string, string]>([
  ['privacy', 'you were shown after # days', `'impression' and .* interval '(\\d+) days'`],
  ['privacy', 'recommendation signals after #,', pruned('recommendation_events')],
  ['privacy', 'search by photo after #,', pruned('image_searches')],
  ['privacy', 'used nowhere after #.', pruned('usage_log')],
  ['privacy', 'last # listings', setting('history_rows')],
  ['privacy', 'up to # times a day', setting('exports_a_day')],
  ['privacy', 'after # days loses', setting('deleted_listing_days')],
  ['deleteAccount', 'after # days we erase', setting('deleted_listing_days')],
  ['ai', 'category for # days', pruned('image_searches')],
  ['terms', 'expires after # hours', setting('offer_hours')],
  ['terms', 'once every # days', setting('username_days')],
  ['support', 'Up to # listings', setting('publications')],
])('%s promises what the database does: %s', (key, promise, rule) => {
  const figure = [...MIGRATIONS.matchAll(new RegExp(rule, 'g'))].at(-1)![1]!;
  expect(textOf(key, 'en')).toContain(promise.replace('#', figure));
});
