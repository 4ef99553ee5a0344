import { useEffect, useState, useSyncExternalStore } from 'react';

import { useUserId } from '@/data/session';

import { useWhenGone } from '../useWhenGone';
import { ListingUploadManager } from './ListingUploadManager';

/** The uploads of one visit of the new-listing screen, and how far they are. */
export function useListingUploads() {
  const userId = useUserId();
  const [manager] = useState(() => new ListingUploadManager(userId));
  const progress = useSyncExternalStore(manager.subscribe, manager.getSnapshot);
  // A save that outlives the session goes on after the next log-in, perhaps without this screen.
  useEffect(() => {
    if (userId) manager.setUserId(userId);
  }, [manager, userId]);
  // After a save there is nothing left to give up.
  useWhenGone(manager.discard);

  const { enqueue, discard, during } = manager;
  const { ensureDraftListing, settle, uploadedRows, release, reset } = manager;
  const forSaving = { ensureDraftListing, settle, uploadedRows, release, reset, during };
  return { ...forSaving, enqueue, discard, progress };
}
