export type ImageFormatName = 'jpeg' | 'png' | 'webp';

export const EXTENSION_BY_FORMAT = { jpeg: 'jpg', png: 'png', webp: 'webp' } as const;

export const MIME_BY_FORMAT = { jpeg: 'image/jpeg', png: 'image/png', webp: 'image/webp' } as const;

export function editedFilename(format: ImageFormatName) {
  const random = Math.random().toString(36).slice(2, 8);
  return `edit-${Date.now()}-${random}.${EXTENSION_BY_FORMAT[format]}`;
}

/** A photo with more pixels is reduced while it is opened: this many already take 128 MB. */
export const MAX_PHOTO_PIXELS = 32e6;
