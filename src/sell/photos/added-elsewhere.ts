import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';

/** Addresses of a form's own photos, by the paths that its saves have uploaded them to. */
export type OwnUploads = ReadonlyMap<string | undefined, string>;

type Stored = {
  /** The listing's photos as they were read last, and as they are read now. */
  before: LocalImage[];
  now: LocalImage[];
  /** A save that goes on, or had no answer, may have stored them. */
  ownUploads: OwnUploads;
};

/** A form's photos, followed by those that another device has stored meanwhile. */
export function withAddedElsewhere(photos: LocalImage[], { before, now, ownUploads }: Stored) {
  const known = new Set([...before, ...photos].map(({ storagePath }) => storagePath));
  const added = now.filter(({ storagePath: path }) => !known.has(path) && !ownUploads.has(path));
  return [...photos, ...added].slice(0, MAX_LISTING_PHOTOS);
}

/** What a save sends: what the one before has stored isn't uploaded again. */
export function photosToSave(photos: LocalImage[], stored: Stored) {
  const { now, ownUploads } = stored;
  const current = photos.map(
    (photo) => now.find(({ storagePath }) => ownUploads.get(storagePath) === photo.uri) ?? photo,
  );
  return withAddedElsewhere(current, stored);
}
