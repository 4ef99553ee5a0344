/** Browsers need the address for a while after the click. */
const KEPT_MS = 10_000;

/** In a browser: hands a file to its downloads. */
export function downloadFile(file: Blob, name: string) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_MS);
}
