import { useMutation, useQueryClient } from '@tanstack/react-query';

import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { newUuid } from '@/data/uuid';

import { insertMessage } from './insert-message';
import { MAX_MESSAGE_LENGTH } from './records';

type Share = { conversationId: string; listingId: string; body: string };

export function useShareListingToChat() {
  const cache = useQueryClient();
  const userId = useUserId();
  return useMutation({
    async mutationFn({ conversationId, listingId, body }: Share) {
      if (!userId) throw new Error('Authentication required');
      // One that seemed to fail may have arrived: tried again, it is the same message.
      const unanswered = ['unanswered-share', conversationId, listingId];
      const id = cache.getQueryData<string>(unanswered) ?? newUuid();
      cache.setQueryData(unanswered, id);
      await insertMessage({
        id,
        conversation_id: conversationId,
        sender_id: userId,
        body: body.slice(0, MAX_MESSAGE_LENGTH),
        kind: 'listing',
        shared_listing_id: listingId,
      });
      cache.removeQueries({ queryKey: unanswered });
    },
    onSuccess(_, { conversationId }) {
      void cache.invalidateQueries({ queryKey: chatKeys.messages(conversationId) });
      void cache.invalidateQueries({ queryKey: chatKeys.conversationsAll });
    },
  });
}
