import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import type { ProfileRef } from '@/data/format';
import {
  chatKeys,
  discoveryKeys,
  favoriteKeys,
  historyKeys,
  invalidateProfileOverview,
  listingKeys,
  myListingKeys,
  publicProfileKeys,
} from '@/data/query-keys';

import { isShortFeed } from '../listings/feed';
import type { MessagePages } from './messages';
import type { Conversation, ListingEmbed } from './records';

/** What a listing's page knows of a chat before it is read. */
export type ConversationSeed = {
  buyerId: string;
  sellerId: string;
  buyer: ProfileRef;
  seller: ProfileRef;
  listing: ListingEmbed;
  /** The chat is known to have no messages yet. */
  isNew: boolean;
};

/** Lets a thread draw at once; it still reads what it shows. */
export function seedConversationCache(
  cache: QueryClient,
  conversationId: string,
  listingId: string,
  seed: ConversationSeed,
) {
  const now = new Date().toISOString();
  const conversationKey = chatKeys.conversation(conversationId);
  const messagesKey = chatKeys.messages(conversationId);
  cache.setQueryData<Conversation>(
    conversationKey,
    (known) =>
      known ?? {
        id: conversationId,
        listing_id: listingId,
        buyer_id: seed.buyerId,
        seller_id: seed.sellerId,
        last_message_at: now,
        buyer_last_read_at: now,
        seller_last_read_at: now,
        listings: seed.listing,
        buyer: seed.buyer,
        seller: seed.seller,
      },
  );
  if (seed.isNew) {
    cache.setQueryData<MessagePages>(
      messagesKey,
      (known) => known ?? { pages: [[]], pageParams: [null] },
    );
  }
  for (const queryKey of [conversationKey, messagesKey]) {
    void cache.invalidateQueries({ queryKey, refetchType: 'none' });
  }
}

type Start = { listingId: string; seed?: ConversationSeed };

/** Finds or creates the signed-in buyer's chat about a listing, and answers its id. */
export function useStartConversation() {
  const cache = useQueryClient();
  return useMutation({
    async mutationFn({ listingId }: Start) {
      const { data, error } = await supabase.rpc('get_or_create_conversation', {
        p_listing_id: listingId,
      });
      if (error) throw error;
      return data;
    },
    onSuccess(conversationId, { listingId, seed }) {
      if (seed) seedConversationCache(cache, conversationId, listingId, seed);
      // Every card of the listing tells how many people want it.
      const changed = [
        chatKeys.aboutListing(listingId),
        listingKeys.detail(listingId),
        favoriteKeys.all,
        historyKeys.all,
        myListingKeys.all,
        publicProfileKeys.all,
        chatKeys.conversationsAll,
      ];
      for (const queryKey of changed) void cache.invalidateQueries({ queryKey });
      // One more who wants it is no reason to move the cards of a long feed.
      for (const queryKey of [
        discoveryKeys.searchAll,
        discoveryKeys.homeAll,
        discoveryKeys.similarAll,
      ]) {
        void cache.invalidateQueries({ queryKey, predicate: isShortFeed });
      }
      void invalidateProfileOverview(cache);
    },
    onError(_error, { listingId }) {
      // It may have been sold or taken down meanwhile.
      void cache.invalidateQueries({ queryKey: listingKeys.detail(listingId) });
    },
  });
}
