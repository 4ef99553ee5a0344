import { useMutation, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { invalidate } from '@/data/invalidate';
import { chatKeys, listingKeys, offerKeys } from '@/data/query-keys';

import { useSendOnce } from '../useSendOnce';
import { isOutdatedRefusal } from './offer';

type Id = string | null | undefined;

/** Every offer procedure answers the id of the conversation that the offer lives in. */
async function conversationOf(call: PromiseLike<{ data: string | null; error: unknown }>) {
  const { data, error } = await call;
  if (error) throw error;
  return data!;
}

const offerViews = (conversationId: Id, listingId: Id, withLatestOffers = true) => [
  ...(conversationId
    ? [chatKeys.messages(conversationId), chatKeys.conversation(conversationId)]
    : []),
  chatKeys.conversationsAll,
  ...(withLatestOffers ? [offerKeys.all] : []),
  offerKeys.acceptedAll,
  ...(listingId ? [listingKeys.detail(listingId)] : []),
];

type MakeOfferOptions = {
  /** The caller has the latest offers, and after a refusal the listing, read again itself, once its sheet may go. */
  deferListingOfferInvalidation?: boolean;
  /** The thread that the offer is made from, if any. */
  conversationId?: Id;
};

/** Offers an amount for a listing, and answers the id of the conversation with its seller. */
export function useMakeOffer(
  listingId: string,
  { deferListingOfferInvalidation = false, conversationId }: MakeOfferOptions = {},
) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: (amountMxn: number) =>
      conversationOf(
        supabase.rpc('make_offer', { p_listing_id: listingId, p_amount_mxn: amountMxn }),
      ),
    onSuccess(answeredId) {
      invalidate(cache, offerViews(answeredId, listingId, !deferListingOfferInvalidation));
    },
    onError(error) {
      if (deferListingOfferInvalidation || !isOutdatedRefusal(error)) return;
      invalidate(cache, offerViews(conversationId, listingId));
    },
  });
}

function useOfferAnswer<Answer>(
  conversationId: Id,
  listingId: Id,
  send: (answer: Answer) => Promise<string>,
) {
  const cache = useQueryClient();
  // A card keeps its buttons until the thread has been read again.
  const mutationFn = useSendOnce(send);
  return useMutation({
    mutationFn,
    onSuccess(answeredId) {
      invalidate(cache, offerViews(conversationId || answeredId, listingId));
    },
    onError(error) {
      if (isOutdatedRefusal(error)) invalidate(cache, offerViews(conversationId, listingId));
    },
  });
}

export const useRespondToOffer = (conversationId?: Id, listingId?: Id) =>
  useOfferAnswer(conversationId, listingId, (answer: { offerId: string; accept: boolean }) =>
    conversationOf(
      supabase.rpc('respond_to_offer', { p_offer_id: answer.offerId, p_accept: answer.accept }),
    ),
  );

export const useCounterOffer = (conversationId?: Id, listingId?: Id) =>
  useOfferAnswer(conversationId, listingId, (answer: { offerId: string; amountMxn: number }) =>
    conversationOf(
      supabase.rpc('counter_offer', { p_offer_id: answer.offerId, p_amount_mxn: answer.amountMxn }),
    ),
  );

export const useWithdrawOffer = (conversationId?: Id, listingId?: Id) =>
  useOfferAnswer(conversationId, listingId, (offerId: string) =>
    conversationOf(supabase.rpc('withdraw_offer', { p_offer_id: offerId })),
  );
