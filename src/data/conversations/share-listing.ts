import { useMutation, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { MAX_MESSAGE_LENGTH } from './records';

type Share = { conversationId: string; listingId: string; body: string };

export function useShareListingToChat() {
  const cache = useQueryClient();
  const userId = useUserId();
  return useMutation({
    async mutationFn({ conversationId, listingId, body }: Share) {
      if (!userId) throw new Error('Authentication required');
      const { error } = await supabase.from('messages').insert({
        conversation_id: conversationId,
        sender_id: userId,
        body: body.slice(0, MAX_MESSAGE_LENGTH),
        kind: 'listing',
        shared_listing_id: listingId,
      });
      if (error) throw error;
    },
    onSuccess(_, { conversationId }) {
      void cache.invalidateQueries({ queryKey: chatKeys.messages(conversationId) });
      void cache.invalidateQueries({ queryKey: chatKeys.conversationsAll });
    },
  });
}
