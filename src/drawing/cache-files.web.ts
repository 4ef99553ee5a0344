import { holdImage } from '@/data/media/image-uri.web';

/** Keeps the file in the browser's memory until it is released. */
export function writeCacheFile(_folder: string, _name: string, bytes: Uint8Array, type: string) {
  return holdImage(new Blob([new Uint8Array(bytes)], { type }));
}
