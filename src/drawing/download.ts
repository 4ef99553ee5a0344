import { fetchWithin } from '@/data/backend/time-limit';

const TIME_LIMIT_MS = 60_000;

/** The whole file behind an address. An error page is no file, and neither is one that never ends. */
export async function downloadBytes(uri: string): Promise<Uint8Array<ArrayBuffer>> {
  const response = await fetchWithin(TIME_LIMIT_MS, uri);
  if (!response.ok) throw new Error(`http ${response.status}`);
  return new Uint8Array(await response.arrayBuffer());
}
