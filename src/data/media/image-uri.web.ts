const held = new Set<string>();
const uses = new Set<{ uris: string[]; released: string[] }>();

/** Keeps a photo in the browser's memory until it is released. */
export function holdImage(photo: Blob): string {
  const uri = URL.createObjectURL(photo);
  held.add(uri);
  return uri;
}

/** Frees a photo kept by `holdImage`; any other address is left alone. */
export function releaseImageUri(uri: string, keptUri?: string) {
  if (uri === keptUri) return;
  const use = [...uses].find(({ uris }) => uris.includes(uri));
  if (use) use.released.push(uri);
  else if (held.delete(uri)) URL.revokeObjectURL(uri);
}

/** For work that may outlive the screen that owns the photos: releasing them waits for its end. */
export async function withImagesKept<Result>(uris: string[], work: () => Promise<Result>) {
  const use = { uris, released: [] };
  uses.add(use);
  try {
    return await work();
  } finally {
    uses.delete(use);
    use.released.forEach((uri) => releaseImageUri(uri));
  }
}
