import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';

import { listingDetailQueryOptions } from '@/data/listings/detail';

/** Opens a listing's page and starts reading the listing meanwhile. */
export function useOpenListing() {
  const cache = useQueryClient();
  const router = useRouter();
  return (listingId: string) => {
    void cache.prefetchQuery(listingDetailQueryOptions(listingId));
    router.push(`/listing/${listingId}`);
  };
}
