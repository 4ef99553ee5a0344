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

/** What an earlier save of the form has stored isn't uploaded again; the form still shows its own copy. */
export const withStoredUploads = (photos: LocalImage[], now: LocalImage[], uploads: OwnUploads) =>
  photos.map((photo) => {
    const stored = now.find(({ storagePath }) => uploads.get(storagePath) === photo.uri);
    return stored ? { ...stored, uri: photo.uri } : photo;
  });

/** A form's photos, with what another device has added, taken out or put in order meanwhile. */
export function withChangesElsewhere(chosen: LocalImage[], { before, now, ownUploads }: Stored) {
  const photos = withStoredUploads(chosen, now, ownUploads);
  const [isChosen, wasStored, isStored] = [isAmong(photos), isAmong(before), isAmong(now)];
  const left = photos.filter((photo) => isStored(photo) || !wasStored(photo));
  const added = now
    .filter((photo) => !wasStored(photo) && !isChosen(photo) && !ownUploads.has(photo.storagePath))
    .slice(0, MAX_LISTING_PHOTOS - left.length);
  const all = [...left, ...added];
  // Whoever has neither moved nor edited a photo here has said nothing about the others' order.
  const kept = before.filter(isChosen);
  const hasOwnOrder = kept.some((photo, at) => photo.storagePath !== photos[at]?.storagePath);
  if (hasOwnOrder || kept.length === 0) return all;
  const order = now.map(({ storagePath }) => storagePath);
  const placeOf = (photo: LocalImage) =>
    isStored(photo) ? order.indexOf(photo.storagePath) : order.length;
  return all.sort((a, b) => placeOf(a) - placeOf(b));
}
