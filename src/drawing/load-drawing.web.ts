async function compileEngine() {
  const response = await fetch('/canvaskit.wasm');
  if (!response.ok) throw new Error(`http ${response.status}`);
  return WebAssembly.compile(await response.arrayBuffer());
}

/** Fetches the drawing engine, some megabytes of WebAssembly. Code that draws is imported after it. */
export async function loadDrawing() {
  if ('CanvasKit' in globalThis) return;
  // The library would fetch the file itself, but never again once that has failed.
  const [engine, { LoadSkiaWeb }] = await Promise.all([
    compileEngine(),
    import('@shopify/react-native-skia/lib/module/web/LoadSkiaWeb'),
  ]);
  await LoadSkiaWeb({
    instantiateWasm(imports, onReady) {
      void WebAssembly.instantiate(engine, imports).then(onReady);
      return {};
    },
  });
}
