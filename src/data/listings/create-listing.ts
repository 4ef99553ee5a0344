import { supabase } from '@/data/backend';
import { matchErrorCode } from '@/data/backend/error-codes';
import { normalizeSortOrder } from '@/data/format';
import { deleteMediaObjects } from '@/data/media/delete';
import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';

import type { ListingInput, MeetupPlaceInput } from './form';
import { saveListing, type PhotoRowInput, type SavedListing } from './save-listing';

/** The uploads of the new-listing screen, as far as saving the listing relies on them. */
export type ListingUploads = {
  during<Result>(save: () => Promise<Result>): Promise<Result>;
  ensureDraftListing(): Promise<string>;
  settle(photos: LocalImage[]): Promise<PhotoRowInput[]>;
  uploadedRows(photos: LocalImage[]): PhotoRowInput[];
  release(): void;
  reset(isDeleted: boolean): void;
};

type CreateListingRequest = {
  input: ListingInput;
  meetupPlaces: MeetupPlaceInput[];
  /** The cover first. */
  photos: LocalImage[];
  uploads: ListingUploads;
  /** False saves a draft. */
  activate?: boolean;
};

/** The listing could not be published, but lives on as a draft with the photos that were stored. */
export class ListingKeptAsDraftError extends Error {
  override name = 'ListingKeptAsDraftError';

  constructor(
    readonly listingId: string,
    readonly reason?: unknown,
    /** The draft lacks photos that only the form has: the uploads go on, for another attempt. */
    readonly lacksPhotos = false,
  ) {
    super(messageOf(reason));
  }
}

function messageOf(reason: unknown): string {
  if (reason === undefined || reason === null) return 'publish_failed';
  const { message } = reason as { message?: unknown };
  return typeof message === 'string' ? message : String(reason);
}

/** It is live, or may be: neither is taken back. */
const mayBeLive = (error: unknown) =>
  matchErrorCode(error, { save_unanswered: true, listing_is_not_draft: true }) ?? false;

const findRow = (listingId: string) =>
  supabase.from('listings').select('status').eq('id', listingId).maybeSingle();

/** Answers whether there was nothing to take back: the row had gone before. */
async function rollBack(listingId: string, photos: PhotoRowInput[], uploads: ListingUploads) {
  const found = await findRow(listingId);
  await supabase.rpc('delete_unpublished_listing', { p_listing_id: listingId });
  const left = found.data ? await findRow(listingId) : found;
  // The next attempt goes on with what may still be there: a new listing might be the same thing twice.
  if (left.error) return false;
  // A draft that was saved stays, but another device may have taken photos out of it: all are stored anew.
  await deleteMediaObjects(
    'listing',
    photos.map((photo) => photo.storage_path),
  );
  uploads.reset(left.data?.status === 'deleted');
  return found.data === null;
}

async function save(listing: Parameters<typeof saveListing>[0]) {
  const detached = await saveListing({ ...listing, photos: normalizeSortOrder(listing.photos) });
  void deleteMediaObjects('listing', detached);
}

export const createListing = (request: CreateListingRequest) =>
  request.uploads.during(() => saveNewListing(request));

async function saveNewListing(
  request: CreateListingRequest,
  isFirstAttempt = true,
): Promise<SavedListing> {
  const { input, meetupPlaces, photos, uploads, activate = true } = request;
  const listingId = await uploads.ensureDraftListing();

  try {
    const rows = await uploads.settle(photos);
    await save({ listingId, input, meetupPlaces, photos: rows, activate });
    uploads.release();
    return { listingId, activated: activate };
  } catch (reason) {
    const stored = uploads.uploadedRows(photos);
    let failure = reason;
    if (activate && stored.length > 0 && !mayBeLive(reason)) {
      // Named draft values, even none, are refused by a listing that is live already.
      const asDraft = { ...input, draft_values: null };
      failure = await save({
        listingId,
        input: asDraft,
        meetupPlaces,
        photos: stored,
        activate: false,
      }).catch((error: unknown) => error);
      if (!failure) {
        const lacksPhotos = stored.length < Math.min(photos.length, MAX_LISTING_PHOTOS);
        if (!lacksPhotos) uploads.release();
        throw new ListingKeptAsDraftError(listingId, reason, lacksPhotos);
      }
    }
    if (mayBeLive(failure)) throw failure;
    const wasRowGone = await rollBack(listingId, stored, uploads);
    // The row of a form that stands open for a day is swept up. Now there can be a new one.
    if (isFirstAttempt && wasRowGone) return saveNewListing(request, false);
    throw reason;
  }
}
