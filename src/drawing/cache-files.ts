import { Directory, File, Paths } from 'expo-file-system';

/** Writes a file into a folder of the app's cache, over one of that name, and gives its address. */
export function writeCacheFile(folder: string, name: string, bytes: Uint8Array, _mimeType: string) {
  const directory = new Directory(Paths.cache, folder);
  directory.create({ intermediates: true, idempotent: true });
  const file = new File(directory, name);
  file.create({ overwrite: true });
  file.write(bytes);
  return file.uri;
}
