import type { PhotoRowInput } from '@/data/listings/save';
import type { LocalImage } from '@/data/media/local-image';

/** The uploads of the new-listing screen, as far as saving the listing relies on them. */
export type ListingUploadManager = {
  /** The id of the draft row that the photos belong to; the row is made on first use. */
  ensureDraftListing(): Promise<string>;
  /** Waits for the uploads of these photos and fails with the first failure in photo order. */
  settle(photos: LocalImage[]): Promise<PhotoRowInput[]>;
  /** The photos stored so far; positions may have gaps. */
  uploadedRows(photos: LocalImage[]): PhotoRowInput[];
  /** Hands the draft row and its photos over: leaving the screen no longer deletes them. */
  release(): void;
  /** Forgets the draft row and starts over. */
  reset(): void;
};
