import { supabase } from '@/data/backend';
import { normalizeSortOrder } from '@/data/format';
import { deleteMediaObjects } from '@/data/media/delete';
import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';

import type { ListingInput, MeetupPlaceInput } from './form';
import { saveListing, type PhotoRowInput } from './save-listing';

/** The uploads of the new-listing screen, as far as saving the listing relies on them. */
export type ListingUploads = {
  during<Result>(save: () => Promise<Result>): Promise<Result>;
  ensureDraftListing(): Promise<string>;
  settle(photos: LocalImage[]): Promise<PhotoRowInput[]>;
  uploadedRows(photos: LocalImage[]): PhotoRowInput[];
  release(): void;
  reset(): void;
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

type CreatedListing = { listingId: string; activated: boolean };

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

/** What the server holds, whatever became of its answers. */
async function readStatus(listingId: string): Promise<string | undefined> {
  const { data, error } = await supabase
    .from('listings')
    .select('status')
    .eq('id', listingId)
    .maybeSingle();
  return error ? undefined : (data?.status ?? 'gone');
}

async function rollBack(listingId: string, photos: PhotoRowInput[], uploads: ListingUploads) {
  const { error } = await supabase.rpc('delete_unpublished_listing', { p_listing_id: listingId });
  // What can't be taken back serves the next attempt.
  if (error) return;
  await deleteMediaObjects(
    'listing',
    photos.map((photo) => photo.storage_path),
  );
  uploads.reset();
}

/** Listings whose publishing ended without anybody being able to tell how. */
const perhapsPublished = new Set<string>();

export const createListing = (request: CreateListingRequest) =>
  request.uploads.during(() => saveNewListing(request));

async function saveNewListing({
  input,
  meetupPlaces,
  photos,
  uploads,
  activate = true,
}: CreateListingRequest): Promise<CreatedListing> {
  const listingId = await uploads.ensureDraftListing();
  async function save(rows: PhotoRowInput[], isPublishing: boolean) {
    const detached = await saveListing({
      listingId,
      input,
      meetupPlaces,
      photos: normalizeSortOrder(rows),
      activate: isPublishing,
    });
    void deleteMediaObjects('listing', detached);
  }

  let isSaveSent = false;
  try {
    const rows = await uploads.settle(photos);
    isSaveSent = true;
    await save(rows, activate);
    uploads.release();
    const activated =
      activate || (perhapsPublished.has(listingId) && (await readStatus(listingId)) === 'active');
    return { listingId, activated };
  } catch (reason) {
    const stored = uploads.uploadedRows(photos);
    const isKept =
      activate &&
      stored.length > 0 &&
      (await save(stored, false).then(
        () => true,
        () => false,
      ));

    const status = isSaveSent ? await readStatus(listingId) : 'draft';
    if (isSaveSent && (status === 'draft' || status === 'gone')) perhapsPublished.delete(listingId);
    // An earlier attempt may have published it: only what was sent now counts as saved.
    if (status === 'active' && (isKept || !perhapsPublished.has(listingId))) {
      // Only the answer was lost: the listing is live.
      uploads.release();
      return { listingId, activated: true };
    }
    if (isKept) {
      const lacksPhotos = stored.length < Math.min(photos.length, MAX_LISTING_PHOTOS);
      if (!lacksPhotos) uploads.release();
      throw new ListingKeptAsDraftError(listingId, reason, lacksPhotos);
    }
    if (activate && status === undefined) perhapsPublished.add(listingId);
    // While nobody can tell whether it was saved, the next attempt goes on with the same listing:
    // a new one might put the same thing up twice.
    if (status !== undefined && !perhapsPublished.has(listingId))
      await rollBack(listingId, stored, uploads);
    throw reason;
  }
}
