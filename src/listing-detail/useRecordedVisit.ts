import { useEffect } from 'react';

import {
  recordRecommendationEvents,
  useRecommendationSession,
} from '@/data/recommendations/recommendation-session';
import { rememberViewedListing } from '@/data/recommendations/viewed-listings';
import { useAuth } from '@/data/session';
import { recordListingView } from '@/listing-cards/history';

const ignore = () => {};

/** Tells the recommendations and the history that the listing was opened. Nothing is tried twice. */
export function useRecordedVisit(listingId: string | undefined, sellerId: string | undefined) {
  const sessionId = useRecommendationSession();
  const { session, isLoading } = useAuth();
  const viewerId = session?.user.id;
  const isGuest = !viewerId && !isLoading;

  useEffect(() => {
    if (!listingId || !sessionId) return;
    recordRecommendationEvents(sessionId, sessionId, [
      { listing_id: listingId, event_type: 'detail_view', source: 'listing_detail' },
    ]).catch(ignore);
  }, [listingId, sessionId]);

  useEffect(() => {
    if (listingId && isGuest) rememberViewedListing(listingId).catch(ignore);
  }, [listingId, isGuest]);

  useEffect(() => {
    if (!listingId || !viewerId || !sellerId || viewerId === sellerId) return;
    recordListingView(listingId).catch(ignore);
  }, [listingId, viewerId, sellerId]);
}
