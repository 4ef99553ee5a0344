import { File } from 'expo-file-system';

/** The bytes of a photo on the device or, for one already uploaded, from the media host. */
export async function readImageBytes(uri: string): Promise<Uint8Array> {
  if (!/^https?:/i.test(uri)) return new File(uri).bytes();
  const response = await fetch(uri);
  if (!response.ok) throw new Error(`http ${response.status}`);
  return new Uint8Array(await response.arrayBuffer());
}
