import { EXTENSION_BY_FORMAT, type ImageFormatName } from '@/drawing/image-format';

import type { ViewerImage } from '../viewer-image';

/** An image on this device. */
export type ImageFile = { uri: string; name: string; mimeType: string };

const IMAGE_EXTENSION = /\.(gif|heic|jpe?g|png|webp)$/i;

const MIME_BY_EXTENSION = new Map([
  ['gif', 'image/gif'],
  ['heic', 'image/heic'],
  ['png', 'image/png'],
  ['webp', 'image/webp'],
]);

export const isRemoteImage = (uri: string) => /^https?:\/\//i.test(uri);

/** A name that is safe in any folder and ends like an image's. */
export function imageFilename({ id, uri, filename }: ViewerImage) {
  const lastSegment = uri.split(/[?#]/)[0]!.split('/').at(-1);
  const wanted = filename?.trim() || lastSegment || `brivola-${id}.jpg`;
  const name = wanted.replace(/[^A-Za-z0-9._-]/g, '-');
  return IMAGE_EXTENSION.test(name) ? name : `${name}.jpg`;
}

export function imageMimeType(name: string, mimeType?: string | null) {
  if (mimeType?.startsWith('image/')) return mimeType;
  return MIME_BY_EXTENSION.get(name.split('.').at(-1)!.toLowerCase()) ?? 'image/jpeg';
}

export const watermarkedImageFilename = (name: string, format: ImageFormatName) =>
  `${name.replace(IMAGE_EXTENSION, '')}.${EXTENSION_BY_FORMAT[format]}`;
