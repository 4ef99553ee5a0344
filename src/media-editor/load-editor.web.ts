/** Browsers first need the drawing engine, a WebAssembly file of some megabytes. */
export async function loadEditor() {
  const { LoadSkiaWeb } = await import('@shopify/react-native-skia/lib/module/web');
  await LoadSkiaWeb({ locateFile: (file: string) => `/${file}` });
  return import('./MediaEditor');
}
