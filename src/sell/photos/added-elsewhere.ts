import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';

/** Addresses of a form's own photos, by the paths that its saves have uploaded them to. */
export type OwnUploads = ReadonlyMap<string | undefined, string>;

type Stored = {
  /** The listing's photos as they were when the form's were chosen, and as they are now. */
  before: LocalImage[];
  now: LocalImage[];
  /** A save that goes on, or had no answer, may have stored them. */
  ownUploads: OwnUploads;
};

const isAmong =
  (photos: LocalImage[]) =>
  ({ storagePath: path }: LocalImage) =>
    path !== undefined && photos.some((photo) => photo.storagePath === path);

/** A form's photos, with what another device has added, taken out or put in order meanwhile. */
export function withChangesElsewhere(photos: LocalImage[], { before, now, ownUploads }: Stored) {
  const [isChosen, wasStored, isStored] = [isAmong(photos), isAmong(before), isAmong(now)];
  const left = photos.filter((photo) => isStored(photo) || !wasStored(photo));
  const added = now
    .filter((photo) => !wasStored(photo) && !isChosen(photo) && !ownUploads.has(photo.storagePath))
    .slice(0, MAX_LISTING_PHOTOS - left.length);
  // Whoever has only added photos here has said nothing about the others' order.
  const hasOnlyAdded = before.every((photo, at) => photo.storagePath === photos[at]?.storagePath);
  if (!hasOnlyAdded) return [...left, ...added];
  const inTheirOrder = now.filter((photo) => isChosen(photo) || added.includes(photo));
  return [...inTheirOrder, ...left.filter((photo) => !isStored(photo))];
}

/** What an earlier save of the form has stored isn't uploaded again. */
export const withStoredUploads = (photos: LocalImage[], now: LocalImage[], uploads: OwnUploads) =>
  photos.map(
    (photo) => now.find(({ storagePath }) => uploads.get(storagePath) === photo.uri) ?? photo,
  );
