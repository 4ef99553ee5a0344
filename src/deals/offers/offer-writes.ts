import { useMutation, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import { invalidate } from '@/data/invalidate';
import { chatKeys } from '@/data/query-keys';
import { readAgain } from '@/data/read-again';
import { useUserId } from '@/data/session';

import type { Offer } from './offer';

type Id = string | null | undefined;

/** Finds the conversation of an offer that is as the call would leave it. */
async function findConversation(offer: Partial<Offer>) {
  const found = supabase.from('listing_offers').select('conversation_id').match(offer);
  const { data, error } = await found.single();
  return error ? { data, error } : { data: data.conversation_id, error };
}

type MakeOfferOptions = {
  /** The caller has the deal read again itself, once its sheet may go. */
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
  const userId = useUserId();
  return useMutation({
    mutationFn: (amountMxn: number) =>
      answerOf(
        () => supabase.rpc('make_offer', { p_listing_id: listingId, p_amount_mxn: amountMxn }),
        () =>
          findConversation({
            listing_id: listingId,
            created_by: userId!,
            amount_mxn: amountMxn,
            status: 'pending',
          }),
      ),
    onSettled(answeredId) {
      invalidate(cache, [chatKeys.messages(answeredId ?? conversationId)]);
      if (!deferListingOfferInvalidation) readAgain(cache, 'deal');
    },
  });
}

function useOfferAnswer<Answer>(
  conversationId: Id,
  send: (answer: Answer) => Promise<string | null>,
) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: send,
    // Also after a failure: things may have moved on from what the screen shows.
    onSettled(answeredId) {
      invalidate(cache, [chatKeys.messages(conversationId || answeredId)]);
      readAgain(cache, 'deal');
    },
  });
}

export const useRespondToOffer = (conversationId?: Id) =>
  useOfferAnswer(conversationId, (answer: { offerId: string; accept: boolean }) =>
    answerOf(
      () =>
        supabase.rpc('respond_to_offer', { p_offer_id: answer.offerId, p_accept: answer.accept }),
      () =>
        findConversation({ id: answer.offerId, status: answer.accept ? 'accepted' : 'rejected' }),
    ),
  );

export const useCounterOffer = (conversationId?: Id) =>
  useOfferAnswer(conversationId, (answer: { offerId: string; amountMxn: number }) =>
    answerOf(
      () =>
        supabase.rpc('counter_offer', {
          p_offer_id: answer.offerId,
          p_amount_mxn: answer.amountMxn,
        }),
      () => findConversation({ parent_offer_id: answer.offerId, amount_mxn: answer.amountMxn }),
    ),
  );

export const useWithdrawOffer = (conversationId?: Id) =>
  useOfferAnswer(conversationId, (offerId: string) =>
    answerOf(
      () => supabase.rpc('withdraw_offer', { p_offer_id: offerId }),
      () => findConversation({ id: offerId, status: 'withdrawn' }),
    ),
  );
