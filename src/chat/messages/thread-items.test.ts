import type { Message, OfferEmbed } from '@/data/conversations/records';

import { storedMessage } from '../testing/rows';
import { buildThreadItems, offerRights } from './thread-items';

const at = (body: string, time: string, fields?: Partial<Message>) =>
  storedMessage(body, time.includes('T') ? time : `2026-03-02T${time}`, fields);

/** The rows from the top; a dot ends a run. */
const layout = (oldestFirst: Message[], soldAt?: string) =>
  buildThreadItems(oldestFirst.toReversed(), soldAt)
    .map((item) => (item.kind === 'message' ? item.key + (item.tail ? '.' : '') : item.kind))
    .join(' ');

test.each([
  ['just under five minutes', [at('a', '10:00:00'), at('b', '10:04:59.999')], 'day a b.'],
  ['five minutes', [at('a', '10:00'), at('b', '10:05')], 'day a. b.'],
  ['midnight', [at('a', '23:58'), at('b', '2026-03-03T00:01')], 'day a. day b.'],
  ['another sender', [at('a', '10:00'), at('b', '10:01', { sender_id: 'bo' })], 'day a. b.'],
  ['a photo', [at('a', '10:00'), at('b', '10:01', { kind: 'image' })], 'day a b.'],
  [
    'an offer',
    [at('a', '10:00'), at('b', '10:00:10', { offer_id: 'o' }), at('c', '10:00:20')],
    'day a. b. c.',
  ],
])('runs and days: %s', (_, messages, rows) => expect(layout(messages)).toBe(rows));

test.each([
  ['10:10', 'day a. b. reviewPrompt c.'],
  ['10:05', 'day a. reviewPrompt b. c.'],
  ['09:00', 'day a. b. c.'],
])('the prompt of a sale at %s follows the last message up to then', (time, rows) => {
  const messages = [at('a', '10:00'), at('b', '10:10'), at('c', '10:20')];
  expect(layout(messages, `2026-03-02T${time}`)).toBe(rows);
});

test.each([
  ['created', 'pending', 'buyer', 'withdraw'],
  ['countered', 'pending', 'seller', 'answer'],
  ['created', 'pending', 'stranger', null],
  ['created', 'countered', 'seller', null],
  ['withdrawn', 'pending', 'seller', null],
])('on an offer %s and %s, the %s may: %s', (offer_event, status, userId, rights) => {
  const offer = { status, created_by: 'buyer', buyer_id: 'buyer', seller_id: 'seller' };
  const message = at('a', '10:00', { offer_event, listing_offers: offer as OfferEmbed });
  expect(offerRights(message, userId)).toBe(rights);
});
