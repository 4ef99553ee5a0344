import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';

type Stored = {
  /** The listing's photos as they were read last, and as they are read now. */
  before: LocalImage[];
  now: LocalImage[];
  /** Paths that this form has uploaded itself: a save without an answer may have stored them. */
  ownUploads: string[];
};

/** A form's photos, followed by those that another device has stored meanwhile. */
export function withAddedElsewhere(photos: LocalImage[], { before, now, ownUploads }: Stored) {
  const known = new Set([...before, ...photos].map(({ storagePath }) => storagePath));
  for (const path of ownUploads) known.add(path);
  const added = now.filter(({ storagePath }) => !known.has(storagePath));
  return [...photos, ...added].slice(0, MAX_LISTING_PHOTOS);
}
