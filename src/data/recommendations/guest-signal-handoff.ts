import { useEffect } from 'react';

import { ensureRecommendationSession, recordRecommendationEvents } from './recommendation-session';
import { clearRecentListings, recentListingIds } from './viewed-listings';

/** Hands what a guest looked at over to the account that has signed in since. */
export async function flushGuestSignals() {
  const listingIds = await recentListingIds();
  if (listingIds.length === 0) return;
  const sessionId = await ensureRecommendationSession();
  await recordRecommendationEvents(
    sessionId,
    sessionId,
    listingIds.map((listing_id) => ({
      listing_id,
      event_type: 'detail_view',
      source: 'guest_history',
    })),
  );
  await clearRecentListings();
}

export function useGuestSignalHandoff() {
  useEffect(() => {
    // What could not be sent is offered again at the next start.
    flushGuestSignals().catch(() => {});
  }, []);
}
