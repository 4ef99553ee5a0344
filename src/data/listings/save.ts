import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import type { Database } from '@/data/backend/database.types';
import { matchErrorCode } from '@/data/backend/error-codes';
import { mapWithConcurrency } from '@/data/format';
import { whileOnline } from '@/data/load-state';
import { deleteMediaObjects } from '@/data/media/delete';
import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { uploadListingPhoto } from '@/data/media/upload';
import { invalidateProfileOverview, listingKeys, myListingKeys } from '@/data/query-keys';

import { createListing, ListingKeptAsDraftError } from './create-listing';
import { LAST_DEFAULTS_KEY, listingDetailQueryOptions } from './detail';
import type { ListingInput, MeetupPlaceInput } from './form';
import { saveListing, UnansweredSaveError, type PhotoRowInput } from './save-listing';

export { ListingKeptAsDraftError, UnansweredSaveError };
export type { ListingUploads } from './create-listing';
export type { PhotoRowInput, SavedListing } from './save-listing';

const UPLOADS_AT_ONCE = 3;
const BUMP_INTERVAL_MS = 86_400_000;

/** What shows a listing of one's own is read again. */
function refreshListing(cache: QueryClient, listingId: string) {
  void cache.invalidateQueries({ queryKey: listingKeys.detail(listingId) });
  void invalidateProfileOverview(cache);
  return cache.invalidateQueries({ queryKey: myListingKeys.all });
}

/** A save without an answer shows as soon as it is known to be there. */
function refreshWhenKnown(cache: QueryClient, error: unknown) {
  if (!(error instanceof UnansweredSaveError)) return;
  void error.outcome.then((saved) => saved && refreshListing(cache, saved.listingId));
}

/** Publishes a new listing, or saves it as a draft. */
export function useCreateListing() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: createListing,
    onSuccess({ listingId, activated }) {
      void cache.invalidateQueries({ queryKey: myListingKeys.all });
      void invalidateProfileOverview(cache);
      if (!activated) return;
      void cache.prefetchQuery(listingDetailQueryOptions(listingId));
      void cache.invalidateQueries({ queryKey: [LAST_DEFAULTS_KEY], refetchType: 'none' });
    },
    onError(error) {
      // The person is sent to the drafts next, and must find this one there.
      if (error instanceof ListingKeptAsDraftError) void refreshListing(cache, error.listingId);
      refreshWhenKnown(cache, error);
    },
  });
}

type SaveListingRequest = {
  listingId: string;
  /** In display order; those with a `storagePath` are stored already. */
  photos: LocalImage[];
  /** Says what to save, and is asked only once all photos are stored: that takes its time. */
  complete: (
    stored: LocalImage[],
  ) => Promise<{ input: ListingInput; meetupPlaces: MeetupPlaceInput[]; photos: LocalImage[] }>;
  /** The photos before the edit. */
  originalPhotos: readonly { storage_path: string }[];
  /** Publishes a draft. */
  activate?: boolean;
  onPhotoUploaded?: (count: number, path: string, uri: string) => void;
};

const toPhotoRow = (photo: LocalImage, position: number): PhotoRowInput => ({
  storage_path: photo.storagePath!,
  width: photo.width || null,
  height: photo.height || null,
  sort_order: position,
});

async function saveEditedListing(request: SaveListingRequest): Promise<void> {
  const { listingId, originalPhotos, activate = false } = request;
  const photos = request.photos.slice(0, MAX_LISTING_PHOTOS);
  const uploaded: string[] = [];
  const kept = new Set(photos.map((photo) => photo.storagePath));
  const removed = originalPhotos.map((row) => row.storage_path).filter((path) => !kept.has(path));

  async function storePhoto(photo: LocalImage): Promise<LocalImage> {
    if (photo.storagePath) return photo;
    const { path, width, height } = await uploadListingPhoto(photo, listingId);
    uploaded.push(path);
    request.onPhotoUploaded?.(uploaded.length, path, photo.uri);
    return { uri: photo.uri, width, height, storagePath: path };
  }

  try {
    const stored = await mapWithConcurrency(photos, UPLOADS_AT_ONCE, storePhoto);
    const content = await request.complete(stored);
    const detached = await saveListing({
      ...content,
      listingId,
      photos: content.photos.map(toPhotoRow),
      activate,
    });
    void deleteMediaObjects('listing', [...detached, ...removed]);
  } catch (error) {
    // Perhaps only the answer was lost. The backend keeps whichever files the listing names now.
    await deleteMediaObjects('listing', [...uploaded, ...removed]);
    throw error;
  }
}

export function useSaveListing() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: saveEditedListing,
    // After a failure too: another device may have changed the listing.
    onSettled(_data, error, { listingId }) {
      void refreshListing(cache, listingId);
      refreshWhenKnown(cache, error);
    },
  });
}

type ListingPatch = Database['public']['Tables']['listings']['Update'];

/** Asks for the row: a change that reached none of them fails. */
const updateListing = ({ id, patch }: { id: string; patch: ListingPatch }) =>
  answerOf(() => supabase.from('listings').update(patch).eq('id', id).select('id').single());

export function useUpdateListing() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: updateListing,
    onSettled: (_data, _error, { id }) => void refreshListing(cache, id),
  });
}

async function bumpListing(listingId: string) {
  let tries = 0;
  function bump() {
    tries += 1;
    return supabase.rpc('bump_listing', { p_listing_id: listingId });
  }
  await answerOf(bump).catch((error: unknown) => {
    // Of the first try only the answer was lost.
    if (tries === 1 || !matchErrorCode(error, { bump_too_soon: true })) throw error;
  });
}

/** Moves an active listing up again. */
export function useBumpListing() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: bumpListing,
    // It lasts until the list knows, so that the button doesn't come back for a moment.
    onSuccess: (_, listingId) => whileOnline(refreshListing(cache, listingId)),
    // Another device may have done it today.
    onError: (_, listingId) => void refreshListing(cache, listingId),
  });
}

/** From when the listing may be bumped again; null when it may be now. */
export function bumpAvailableAt(bumpedAt?: string | null): Date | null {
  if (!bumpedAt) return null;
  const next = new Date(bumpedAt).getTime() + BUMP_INTERVAL_MS;
  return next > Date.now() ? new Date(next) : null;
}
