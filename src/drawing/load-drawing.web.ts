import { loadOnce } from './load-once';

async function fetchEngine() {
  const response = await fetch('/canvaskit.wasm');
  if (!response.ok) throw new Error(`http ${response.status}`);
  return response.blob();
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
