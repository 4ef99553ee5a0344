import { Directory, File, Paths } from 'expo-file-system';

import type { LocalImage } from '@/data/media/local-image';

import { EditorError } from './editor-error';
import { editedFilename, type EditedImageFormat } from './image-format';
import type { Size } from './scene/geometry';

/** Writes an edited photo as a new file in the app's cache. */
export async function writeImageBytes(
  { bytes, format }: { bytes: Uint8Array; format: EditedImageFormat },
  { width, height }: Size,
): Promise<LocalImage> {
  try {
    const folder = new Directory(Paths.cache, 'media-editor');
    folder.create({ intermediates: true, idempotent: true });
    const file = new File(folder, editedFilename(format));
    file.create({ overwrite: true });
    file.write(bytes);
    return { uri: file.uri, width, height, encoded: { format } };
  } catch (error) {
    throw new EditorError('export_failed', error);
  }
}
