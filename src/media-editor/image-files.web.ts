import { holdImage } from '@/data/media/image-uri.web';
import type { LocalImage } from '@/data/media/local-image';

import { MIME_BY_FORMAT, type EditedImageFormat } from './image-format';
import type { Size } from './scene/geometry';

/** Keeps an edited photo in the browser's memory until it is released. */
export async function writeImageBytes(
  { bytes, format }: { bytes: Uint8Array; format: EditedImageFormat },
  { width, height }: Size,
): Promise<LocalImage> {
  const blob = new Blob([new Uint8Array(bytes)], { type: MIME_BY_FORMAT[format] });
  return { uri: holdImage(blob), width, height, encoded: { format } };
}
