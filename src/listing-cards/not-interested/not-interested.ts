import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { supabase } from '@/data/backend';
import { setHidden } from '@/data/listings/feed-caches';
import { useUserId } from '@/data/session';

import { FEED_WRITE_KEY, hideFromFeeds } from '../feed-writes';

/** The listing that a long press was on. */
export type NotInterestedTarget = { id: string; sellerName: string | null };

/** The listing that the sheet asks about. Guests have no sheet, so their cards take no long press. */
export function useNotInterested() {
  const userId = useUserId();
  const [target, setTarget] = useState<NotInterestedTarget | null>(null);
  return {
    target,
    close: () => setTarget(null),
    onRequestDismiss: userId === null ? undefined : setTarget,
  };
}

/** Takes the listing out of every feed at once; a failure leaves it out until the next fetch. */
export function useMarkNotInterested() {
  const cache = useQueryClient();
  return useMutation({
    mutationKey: FEED_WRITE_KEY,
    onMutate: (listingId) => hideFromFeeds(cache, ({ id }) => id === listingId),
    mutationFn: async (listingId: string) => {
      const { error } = await supabase.rpc('mark_listing_not_interested', {
        p_listing_id: listingId,
      });
      if (error) throw error;
    },
  });
}

/** Brings the one card back to its place; read anew, the feeds would rearrange themselves. */
export function useUndoNotInterested() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: async (listingId: string) => {
      const { error } = await supabase.rpc('undo_listing_not_interested', {
        p_listing_id: listingId,
      });
      if (error) throw error;
    },
    onSuccess: (_, listingId) => setHidden(cache, listingId, false),
  });
}
