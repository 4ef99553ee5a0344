import { loadOnce } from './load-once';

const LONGEST_SILENCE_MS = 20_000;

/** Over a slow network its megabytes take minutes, so only a silence ends the request. */
async function fetchEngine() {
  const request = new AbortController();
  const endSilence = () => setTimeout(() => request.abort(), LONGEST_SILENCE_MS);
  let timer = endSilence();
  try {
    const response = await fetch('/canvaskit.wasm', { signal: request.signal });
    if (!response.ok) throw new Error(`http ${response.status}`);
    const reader = response.body!.getReader();
    const parts: Uint8Array<ArrayBuffer>[] = [];
    for (let next = await reader.read(); !next.done; next = await reader.read()) {
      parts.push(next.value);
      clearTimeout(timer);
      timer = endSilence();
    }
    return new Blob(parts, { type: 'application/wasm' });
  } finally {
    clearTimeout(timer);
  }
}

/** Fetches the drawing engine, some megabytes of WebAssembly. Code that draws is imported after it. */
export const loadDrawing = loadOnce(async () => {
  // The library would look for the file beside the page's address, and never again after a failure.
  const [engine, { LoadSkiaWeb }] = await Promise.all([
    fetchEngine(),
    import('@shopify/react-native-skia/lib/module/web/LoadSkiaWeb'),
  ]);
  const address = URL.createObjectURL(engine);
  await LoadSkiaWeb({ locateFile: () => address }).finally(() => URL.revokeObjectURL(address));
});
