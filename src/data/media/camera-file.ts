import { Directory, File, Paths } from 'expo-file-system';

import type { LocalImage } from './local-image';

/**
 * The photo of a camera that was opened then and outlived the app. The picker has forgotten it by now
 * (expo/expo#43913), but left its file; a camera that closed without a photo leaves an empty one.
 */
export function findCameraPhoto(openedAt: number): LocalImage | undefined {
  const picked = new Directory(Paths.cache, 'ImagePicker');
  const files = picked.exists ? picked.list() : [];
  const photo = files.find(
    (file) => file instanceof File && file.size > 0 && (file.modificationTime ?? 0) > openedAt,
  );
  return photo && { uri: photo.uri, width: 0, height: 0 };
}
