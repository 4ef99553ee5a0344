export type EditedImageFormat = 'jpeg' | 'png';

export const EXTENSION_BY_FORMAT: Record<EditedImageFormat, string> = { jpeg: 'jpg', png: 'png' };

export const MIME_BY_FORMAT: Record<EditedImageFormat, string> = {
  jpeg: 'image/jpeg',
  png: 'image/png',
};

export function editedFilename(format: EditedImageFormat) {
  const random = Math.random().toString(36).slice(2, 8);
  return `edit-${Date.now()}-${random}.${EXTENSION_BY_FORMAT[format]}`;
}

/** A photo with more pixels is reduced while it is opened: this many already take 128 MB. */
export const MAX_PHOTO_PIXELS = 32e6;
