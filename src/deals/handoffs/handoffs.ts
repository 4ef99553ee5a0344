import { useMutation, useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import type { Tables } from '@/data/backend/database.types';
import { invalidate } from '@/data/invalidate';
import { chatKeys, handoffKeys, saleKeys } from '@/data/query-keys';
import { readAgain } from '@/data/read-again';
import { useUserId } from '@/data/session';
import { keepChannel } from '@/notifications/live/keep-channel';

import { HANDOFF_SELECT } from '../selects';

type Id = string | null | undefined;

async function fetchLatestHandoff(conversationId: string) {
  const { data, error } = await supabase
    .from('listing_handoffs')
    .select(HANDOFF_SELECT)
    .eq('conversation_id', conversationId)
    .order('created_at', { ascending: false })
    .limit(1)
    .maybeSingle();
  if (error) throw error;
  return data;
}

/** Carries an accepted offer through to a sale. */
type Handoff = NonNullable<Awaited<ReturnType<typeof fetchLatestHandoff>>>;

export function useConversationHandoff(conversationId: Id) {
  const userId = useUserId();
  return useQuery<Handoff | null>({
    queryKey: handoffKeys.forConversation(conversationId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchLatestHandoff(conversationId!),
    enabled: Boolean(userId && conversationId),
  });
}

function useHandoffStep<Answer>(conversationId: Id, send: (handoffId: string) => Promise<Answer>) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: send,
    // Also after a failure: the other side may have been faster.
    onSettled() {
      readAgain(cache, 'deal');
      invalidate(cache, [chatKeys.messages(conversationId)]);
    },
  });
}

/** Finds a hand-off that is as the step would leave it. */
const findHandoff = (id: string, status: string) =>
  supabase.from('listing_handoffs').select('id').match({ id, status }).single();

export const useMarkHandoffDelivered = (conversationId?: Id) =>
  useHandoffStep(conversationId, (id) =>
    answerOf<unknown>(
      () => supabase.rpc('mark_handoff_delivered', { p_handoff_id: id }),
      () => findHandoff(id, 'awaiting_buyer'),
    ),
  );

async function findSale(conversationId: Id) {
  const sale = supabase.from('listing_sales').select('id').eq('conversation_id', conversationId!);
  const { data, error } = await sale.single();
  return error ? { data, error } : { data: data.id, error };
}

/** Records the sale, and answers its id. */
export const useConfirmHandoffReceived = (conversationId?: Id) =>
  useHandoffStep(conversationId, (id) =>
    answerOf(
      () => supabase.rpc('confirm_handoff_received', { p_handoff_id: id }),
      () => findSale(conversationId),
    ),
  );

export const useCancelHandoff = (conversationId?: Id) =>
  useHandoffStep(conversationId, (id) =>
    answerOf<unknown>(
      () => supabase.rpc('cancel_handoff', { p_handoff_id: id }),
      () => findHandoff(id, 'cancelled'),
    ),
  );

function watchHandoffs(cache: QueryClient, conversationId: string) {
  const ofThisChat = {
    schema: 'public',
    filter: `conversation_id=eq.${conversationId}`,
  } as const;
  const changes = { ...ofThisChat, event: '*', table: 'listing_handoffs' } as const;
  const offers = { ...ofThisChat, event: 'UPDATE', table: 'listing_offers' } as const;
  return keepChannel(
    `handoff:${conversationId}`,
    (channel) =>
      channel
        .on<Handoff>('postgres_changes', changes, () => readAgain(cache, 'deal'))
        .on<Tables<'listing_offers'>>('postgres_changes', offers, (change) => {
          // No message tells that an offer has run out, or that its listing is gone.
          if (change.new.status !== 'expired') return;
          readAgain(cache, 'deal');
          invalidate(cache, [chatKeys.messages(conversationId)]);
        }),
    () =>
      invalidate(cache, [
        handoffKeys.forConversation(conversationId),
        saleKeys.forConversation(conversationId),
      ]),
  );
}

/** Follows the other side's steps, and offers that run out, for as long as it is given a conversation. */
export function useHandoffRealtime(conversationId?: Id) {
  const cache = useQueryClient();
  const userId = useUserId();
  useEffect(() => {
    if (userId && conversationId) return watchHandoffs(cache, conversationId);
  }, [cache, userId, conversationId]);
}
