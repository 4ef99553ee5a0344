import type { Message } from '@/data/conversations/records';

import { useClock } from '../useClock';

/** The offer that waits for an answer, and whether its time is up: the backend marks it later. */
export function useOpenOffer(messages: Message[]) {
  const offer = messages.find((each) => each.listing_offers?.status === 'pending')?.listing_offers;
  const endsAt = offer?.expires_at ? Date.parse(offer.expires_at) : Infinity;
  const now = useClock(String(endsAt), (time) =>
    endsAt > time && endsAt < Infinity ? endsAt - time : null,
  );
  return offer && { ...offer, isRunOut: endsAt <= now };
}
