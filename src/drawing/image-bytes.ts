import { File } from 'expo-file-system';

import { downloadBytes } from './download';

/** The bytes of a photo on the device or, for one already uploaded, from the media host. */
export async function readImageBytes(uri: string): Promise<Uint8Array> {
  return /^https?:/i.test(uri) ? downloadBytes(uri) : new File(uri).bytes();
}
