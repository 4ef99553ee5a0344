import { Directory, File, Paths } from 'expo-file-system';

import type { LocalImage } from './local-image';

// The system clears the cache when it needs the room.
const isLeft = ({ uri }: LocalImage) => !uri.startsWith('file:') || new File(uri).exists;

/**
 * A form's photos after its camera, opened at that time, has outlived the app: what is left of them, and
 * the new one. The picker has forgotten that one by now (expo/expo#43913), but its file stays; a camera
 * that closed without a photo leaves an empty one.
 */
export function photosAfterCamera(photos: LocalImage[], openedAt: number): LocalImage[] {
  const picked = new Directory(Paths.cache, 'ImagePicker');
  const files = picked.exists ? picked.list() : [];
  const taken = files.find(
    (file) => file instanceof File && file.size > 0 && (file.modificationTime ?? 0) > openedAt,
  );
  const left = photos.filter(isLeft);
  return taken ? [...left, { uri: taken.uri, width: 0, height: 0 }] : left;
}
