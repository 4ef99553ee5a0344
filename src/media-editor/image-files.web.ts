import type { LocalImage } from '@/data/media/local-image';

import { MIME_BY_FORMAT, type EditedImageFormat } from './image-format';
import type { Size } from './scene/geometry';

const written = new Set<string>();

/** Keeps an edited photo in the browser's memory until it is released. */
export async function writeImageBytes(
  { bytes, format }: { bytes: Uint8Array; format: EditedImageFormat },
  { width, height }: Size,
): Promise<LocalImage> {
  const blob = new Blob([new Uint8Array(bytes)], { type: MIME_BY_FORMAT[format] });
  const uri = URL.createObjectURL(blob);
  written.add(uri);
  return { uri, width, height, encoded: { format } };
}

/** Frees a photo made by `writeImageBytes`; any other address is left alone. */
export function releaseImageUri(uri: string, keptUri?: string) {
  if (uri !== keptUri && written.delete(uri)) URL.revokeObjectURL(uri);
}
