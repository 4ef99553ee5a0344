import Localisation from '@/ui/i18n';

import { chunkPresenceUserIds, formatPresenceStatus, timeToNextChange } from './rules';
import { hashKey } from './watch-presence';

const NOW = new Date(2030, 5, 20, 12, 0, 10).getTime();
const [MINUTE, HOUR, DAY] = [60_000, 3_600_000, 86_400_000];

const row = (seenAgo: number, onlineFor = -seenAgo) => ({
  user_id: 'ana',
  last_seen_at: new Date(NOW - seenAgo).toISOString(),
  online_until: new Date(NOW + onlineFor).toISOString(),
});

test.each([
  [row(MINUTE, 1), /^Online$/],
  [row(MINUTE, 0), /^1 min ago$/],
  [row(-MINUTE), /^Just now$/],
  [row(HOUR - 1000), /^59 min ago$/],
  [row(HOUR), /^1 hr ago$/],
  [row(DAY), /^1 day ago$/],
  [row(7 * DAY - HOUR), /^6 days ago$/],
  [row(7 * DAY), /^Jun 13, 12:00/],
  [row(365 * DAY), /^Jun 20, 2029, /],
])('%j reads %s', (presence, text) => {
  Localisation.setLanguage('en');
  expect(formatPresenceStatus(presence, 'en', Localisation.translate, NOW)).toMatch(text);
});

test('the screen is drawn again when somebody’s time ends, or with the next minute', () => {
  const waits = [[row(0, 3000), row(0, 2000)], [row(0, 1)], [row(0, HOUR)], [row(DAY)]];
  expect(waits.map((rows) => timeToNextChange(rows, NOW))).toEqual([2025, 50, 50_000, 50_000]);
});

test('people are watched once each, fifty to a channel', () => {
  const many = Array.from({ length: 101 }, (_, at) => `user${at}`);
  expect(chunkPresenceUserIds(['b', 'a', '', 'b'])).toEqual([['a', 'b']]);
  expect(chunkPresenceUserIds(many).map(({ length }) => length)).toEqual([50, 50, 1]);
  expect(['abc', ''].map(hashKey)).toEqual(['375fut', '45h']);
});
