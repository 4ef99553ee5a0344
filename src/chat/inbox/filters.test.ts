import type { ConversationListRow } from '@/data/conversations/records';
import { translatorOf } from '@/ui/i18n';

import { filterConversations, type ChatFilter } from './filters';
import { previewOf } from './preview';

const [EARLY, LATE] = ['2026-03-02T10:00:00Z', '2026-03-02T11:00:00Z'];
const person = (username: string) => ({
  username,
  display_name: username === 'jo' ? 'José Pérez' : null,
  avatar_url: null,
});

function chat(title: string, buyer: string, seller: string, handoff?: string, buyerRead = LATE) {
  const parties = { buyer_id: buyer, seller_id: seller };
  return {
    ...parties,
    id: title,
    listing_id: title,
    last_message_at: LATE,
    buyer_last_read_at: buyerRead,
    seller_last_read_at: LATE,
    listings: { title, status: 'active', price_mxn: 1, listing_photos: [] },
    buyer: person(buyer),
    seller: person(seller),
    messages: [],
    listing_handoffs: handoff ? [{ ...parties, status: handoff }] : [],
  } satisfies ConversationListRow;
}

const CHATS = [
  chat('Silla', 'me', 'jo', 'arranging', EARLY),
  chat('Mesa', 'me', 'kim', 'awaiting_buyer'),
  chat('Bici', 'jo', 'me', 'arranging', EARLY),
  chat('Foco', 'kim', 'me', 'awaiting_buyer'),
];

test.each<[ChatFilter, string, string]>([
  ['all', '   ', 'Silla Mesa Bici Foco'],
  ['action', '', 'Mesa Bici'],
  ['buying', '', 'Silla Mesa'],
  ['selling', '', 'Bici Foco'],
  ['unread', '', 'Silla'],
  ['all', ' PÉREZ ', 'Silla Bici'],
  ['all', 'perez', ''],
  ['selling', 'kim', 'Foco'],
  ['all', 'me', 'Mesa'],
])('filter %s and search "%s"', (filter, query, found) => {
  const chats = filterConversations(CHATS, { userId: 'me', filter, query });
  expect(chats.map(({ id }) => id).join(' ')).toBe(found);
});

test.each([
  [undefined, 'me', { text: 'Silla' }],
  ['text', 'jo', { text: 'Hola' }],
  ['image', 'me', { text: 'You: Photo', icon: 'camera-outline' }],
  ['listing', 'jo', { text: 'Hola', icon: 'pricetags-outline' }],
])('the preview of %s by %s', (kind, sender_id, preview) => {
  const messages = kind ? [{ kind, sender_id, body: 'Hola', created_at: LATE }] : [];
  expect(previewOf({ ...CHATS[0]!, messages }, 'me', translatorOf('en'))).toEqual(preview);
});
