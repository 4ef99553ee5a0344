const TIME_LIMIT_MS = 60_000;

/** The whole file behind an address. An error page is no file, and neither is one that never ends. */
export async function downloadBytes(uri: string): Promise<Uint8Array<ArrayBuffer>> {
  const request = new AbortController();
  const timer = setTimeout(() => request.abort(), TIME_LIMIT_MS);
  try {
    const response = await fetch(uri, { signal: request.signal });
    if (!response.ok) throw new Error(`http ${response.status}`);
    return new Uint8Array(await response.arrayBuffer());
  } finally {
    clearTimeout(timer);
  }
}
