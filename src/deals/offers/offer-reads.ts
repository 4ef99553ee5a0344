import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { offerKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { ACCEPTED_OFFER_SELECT, LATEST_OFFER_SELECT } from '../selects';

async function fetchLatestOffer(buyerId: string, listingId: string) {
  const { data, error } = await supabase
    .from('listing_offers')
    .select(LATEST_OFFER_SELECT)
    .eq('listing_id', listingId)
    .eq('buyer_id', buyerId)
    .order('created_at', { ascending: false })
    .limit(1)
    .maybeSingle();
  if (error) throw error;
  return data;
}

/** The newest offer of the signed-in buyer's negotiation about a listing, whatever became of it. */
export function useMyLatestListingOffer(listingId?: string | null) {
  const userId = useUserId();
  return useQuery({
    queryKey: offerKeys.forListing(userId, listingId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchLatestOffer(userId!, listingId!),
    enabled: Boolean(userId && listingId),
  });
}

async function fetchAcceptedOffers(listingId: string) {
  const { data, error } = await supabase
    .from('listing_offers')
    .select(ACCEPTED_OFFER_SELECT)
    .eq('listing_id', listingId)
    .eq('status', 'accepted')
    .order('responded_at', { ascending: false, nullsFirst: false });
  if (error) throw error;
  return data;
}

export const useAcceptedOffersForListing = (listingId?: string | null) =>
  useQuery({
    queryKey: offerKeys.acceptedForListing(listingId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchAcceptedOffers(listingId!),
    enabled: Boolean(listingId),
  });
