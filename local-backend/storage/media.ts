import sharp from 'sharp';

import type { Backend } from '../http';
import type { StoredObject } from './objects';
import { findObject, readObject } from './objects';

const MAX_CACHED = 400;
const cache = new Map<string, Buffer>();

/**
 * The media host: /media/<path> is the stored photo and
 * /media/cdn-cgi/image/width=W,quality=Q,format=auto/<path> a smaller copy.
 */
export async function handleMedia(request: Request, backend: Backend): Promise<Response> {
  const { pathname } = new URL(request.url);
  const match = pathname.match(
    /^\/media\/(?:cdn-cgi\/image\/width=(\d{1,4}),quality=(\d{1,3}),format=auto\/)?([\w/.-]+)$/,
  );
  const photo = match && (await findObject(backend, 'listing-photos', match[3]!));
  if (!photo) return new Response('Not found', { status: 404 });

  const [, width, quality] = match;
  const isWebp = Boolean(width) && request.headers.get('accept')?.includes('image/webp');
  const bytes = width
    ? await resize(backend, photo, Number(width), Number(quality), isWebp ? 'webp' : 'jpeg')
    : await readObject(backend, photo);
  if (!bytes) return new Response('Not a picture', { status: 415 });
  return new Response(new Uint8Array(bytes), {
    headers: {
      'content-type': isWebp ? 'image/webp' : 'image/jpeg',
      'cache-control': photo.cacheControl,
      vary: 'accept',
    },
  });
}

async function resize(
  backend: Backend,
  photo: StoredObject,
  width: number,
  quality: number,
  format: 'webp' | 'jpeg',
): Promise<Buffer | null> {
  const key = `${photo.id} ${width} ${quality} ${format}`;
  const known = cache.get(key);
  if (known) return known;
  const bytes = await sharp(await readObject(backend, photo))
    .rotate()
    .resize({ width: Math.max(width, 1), withoutEnlargement: true })
    .toFormat(format, { quality: Math.min(Math.max(quality, 1), 100) })
    .toBuffer()
    .catch(() => null);
  if (!bytes) return null;
  cache.set(key, bytes);
  if (cache.size > MAX_CACHED) cache.delete(cache.keys().next().value!);
  return bytes;
}
