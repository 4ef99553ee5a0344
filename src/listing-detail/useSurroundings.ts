import { useMyListingConversation } from '@/data/conversations/conversations';
import { useSellerListings } from '@/data/listings/detail';
import { useListingSellerPresence } from '@/data/presence';
import { useUserId } from '@/data/session';
import { useMyLatestListingOffer } from '@/deals/offers/offer-reads';
import { useProfileReviewStats } from '@/deals/reviews/data/stats';

import { useSimilarListings } from './similar/useSimilarListings';

/** What the page shows besides the listing. Each read starts as soon as its id is known. */
export function useSurroundings(listingId: string | undefined, sellerId: string | undefined) {
  const viewerId = useUserId();
  const { presenceByUserId, now } = useListingSellerPresence(listingId, sellerId);
  const { data: reviewStats } = useProfileReviewStats(sellerId);
  const { data: otherItems } = useSellerListings(sellerId, listingId);
  const similar = useSimilarListings(listingId);
  const { data: latestOffer, isLoading: isOfferLoading } = useMyLatestListingOffer(listingId);
  const { data: conversationId } = useMyListingConversation(listingId, {
    enabled: sellerId !== undefined && sellerId !== viewerId,
  });

  return {
    seller: {
      presence: sellerId ? presenceByUserId[sellerId] : undefined,
      now,
      reviewStats,
      otherItems,
    },
    dealings: {
      /** Where the viewer's latest offer stands, whatever became of it. */
      offerConversationId: latestOffer?.conversation_id,
      isOfferLoading,
      /** Null when there is none, undefined while that isn't known. */
      conversationId,
    },
    similar,
  };
}

export type Surroundings = ReturnType<typeof useSurroundings>;
