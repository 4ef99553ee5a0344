import type { SkSize } from '@shopify/react-native-skia';

import type { LocalImage } from '@/data/media/local-image';

import { writeCacheFile } from './cache-files';
import { EditorError } from './editor-error';
import { editedFilename, MIME_BY_FORMAT } from './image-format';
import type { EncodedImage } from './render';

/** Writes a drawn image as a new file. */
export async function writeImageBytes(
  { bytes, format }: EncodedImage<'jpeg'>,
  { width, height }: SkSize,
): Promise<LocalImage> {
  try {
    const uri = writeCacheFile(
      'media-editor',
      editedFilename(format),
      bytes,
      MIME_BY_FORMAT[format],
    );
    return { uri, width, height, encoded: { format } };
  } catch (error) {
    throw new EditorError('export_failed', error);
  }
}
