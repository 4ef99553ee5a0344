import { supabase } from '@/data/backend';
import { normalizeSortOrder } from '@/data/format';
import { deleteMediaObjects } from '@/data/media/delete';
import type { LocalImage } from '@/data/media/local-image';

import type { ListingInput, MeetupPlaceInput } from './form';
import { saveListing, type PhotoRowInput } from './save-listing';

/** The uploads of the new-listing screen, as far as saving the listing relies on them. */
export type ListingUploads = {
  ensureDraftListing(): Promise<string>;
  settle(photos: LocalImage[]): Promise<PhotoRowInput[]>;
  uploadedRows(photos: LocalImage[]): PhotoRowInput[];
  release(): void;
  reset(): void;
};

export type CreateListingRequest = {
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
  await supabase.rpc('delete_unpublished_listing', { p_listing_id: listingId });
  await deleteMediaObjects(
    'listing',
    photos.map((photo) => photo.storage_path),
  );
  uploads.reset();
}

export async function createListing({
  input,
  meetupPlaces,
  photos,
  uploads,
  activate = true,
}: CreateListingRequest): Promise<CreatedListing> {
  const listingId = await uploads.ensureDraftListing();
  const save = (rows: PhotoRowInput[], isPublishing: boolean) =>
    saveListing({
      listingId,
      input,
      meetupPlaces,
      photos: normalizeSortOrder(rows),
      activate: isPublishing,
    });

  let isSaveSent = false;
  try {
    const rows = await uploads.settle(photos);
    isSaveSent = true;
    await save(rows, activate);
    uploads.release();
    return { listingId, activated: activate };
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
    if (status === 'active') {
      // Only the answer was lost: the listing is live.
      uploads.release();
      return { listingId, activated: true };
    }
    if (isKept) {
      uploads.release();
      throw new ListingKeptAsDraftError(listingId, reason);
    }
    // While nobody can tell whether it was saved, the next attempt goes on with the same listing:
    // a new one might put the same thing up twice.
    if (status !== undefined) await rollBack(listingId, stored, uploads);
    throw reason;
  }
}
