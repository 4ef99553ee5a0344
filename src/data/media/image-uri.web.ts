const held = new Set<string>();

/** Keeps a photo in the browser's memory until it is released. */
export function holdImage(photo: Blob): string {
  const uri = URL.createObjectURL(photo);
  held.add(uri);
  return uri;
}

/** Frees a photo kept by `holdImage`; any other address is left alone. */
export function releaseImageUri(uri: string, keptUri?: string) {
  if (uri !== keptUri && held.delete(uri)) URL.revokeObjectURL(uri);
}
