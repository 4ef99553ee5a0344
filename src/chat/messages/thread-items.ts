import type { Message } from '@/data/conversations/records';
import { isSameDay } from '@/data/format';

import { messageKey } from '../sending/drafts';

const MESSAGE_RUN_GAP_MS = 300_000;

export type ThreadItem = { key: string } & (
  | { kind: 'message'; message: Message; /** The last of its run. */ tail: boolean }
  | { kind: 'day'; time: string }
  | { kind: 'reviewPrompt' }
);

const isTradeEvent = (message: Message) =>
  Boolean(message.offer_id || message.review_id || message.handoff_id);

/** Messages that one person wrote in one go stand close together and share a time. */
const isSameMessageRun = (neighbour: Message | undefined, message: Message) =>
  neighbour !== undefined &&
  neighbour.sender_id === message.sender_id &&
  !isTradeEvent(neighbour) &&
  !isTradeEvent(message) &&
  isSameDay(neighbour.created_at, message.created_at) &&
  Math.abs(Date.parse(neighbour.created_at) - Date.parse(message.created_at)) < MESSAGE_RUN_GAP_MS;

/**
 * The rows from top to bottom, for messages given newest first. A message's row doesn't depend on
 * older ones, so an older page changes the height of nothing that is shown.
 */
export function buildThreadItems(messages: Message[], soldAt?: string | null): ThreadItem[] {
  const lastBeforeSale = soldAt
    ? messages.find(
        ({ created_at, localStatus }) =>
          !localStatus && Date.parse(created_at) <= Date.parse(soldAt),
      )
    : undefined;

  const items: ThreadItem[] = [];
  messages.forEach((message, at) => {
    const key = messageKey(message);
    const older = messages[at + 1];
    if (message === lastBeforeSale) items.push({ kind: 'reviewPrompt', key: 'review-prompt' });
    items.push({
      kind: 'message',
      key,
      message,
      tail: !isSameMessageRun(messages[at - 1], message),
    });
    if (!older || !isSameDay(older.created_at, message.created_at)) {
      items.push({ kind: 'day', key: `day:${key}`, time: message.created_at });
    }
  });
  return items.reverse();
}

/** What somebody may do with the offer that a message carries. */
export function offerRights({ listing_offers: offer, offer_event }: Message, userId: string) {
  const isOpen =
    offer?.status === 'pending' && (offer_event === 'created' || offer_event === 'countered');
  if (!isOpen) return null;
  if (offer.created_by === userId) return 'withdraw';
  return offer.buyer_id === userId || offer.seller_id === userId ? 'answer' : null;
}
