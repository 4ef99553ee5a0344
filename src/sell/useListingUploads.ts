import { useEffect, useState, useSyncExternalStore } from 'react';

import { useUserId } from '@/data/session';

import { ListingUploadManager } from './ListingUploadManager';

/** The uploads of one visit of the new-listing screen, and how far they are. */
export function useListingUploads() {
  const userId = useUserId();
  const [manager] = useState(() => new ListingUploadManager(userId));
  const progress = useSyncExternalStore(manager.subscribe, manager.getSnapshot);
  useEffect(() => manager.setUserId(userId), [manager, userId]);
  useEffect(() => manager.release, [manager]);

  const { ensureDraftListing, enqueue, settle, uploadedRows, discard, release, reset } = manager;
  return { ensureDraftListing, enqueue, settle, uploadedRows, discard, release, reset, progress };
}
