import sharp from 'sharp';

import type { Backend, Listing } from './feed-listings';

/** A circle on a gradient, so that a stretched photo shows. */
function drawCover([width, height]: [number, number], hue: number) {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <linearGradient id="sky" x2="1" y2="1">
      <stop stop-color="hsl(${hue}, 60%, 80%)"/><stop offset="1" stop-color="hsl(${hue + 40}, 50%, 50%)"/>
    </linearGradient>
    <rect width="100%" height="100%" fill="url(#sky)"/>
    <circle cx="50%" cy="50%" r="${Math.min(width, height) / 3}" fill="white"/>
  </svg>`;
  return sharp(Buffer.from(drawing)).jpeg().toBuffer();
}

/** Stores a listing's photo, as its seller's phone would have. */
export async function storePhoto({ url, serviceRoleKey }: Backend, path: string, jpeg: Buffer) {
  const signed = await fetch(`${url}/storage/v1/object/upload/sign/listing-photos/${path}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${serviceRoleKey}` },
  });
  const upload = (await signed.json()) as { url: string };
  const stored = await fetch(`${url}/storage/v1${upload.url}`, {
    method: 'PUT',
    headers: { 'content-type': 'image/jpeg', 'cache-control': 'max-age=31536000' },
    body: new Uint8Array(jpeg),
  });
  if (!stored.ok) throw new Error(await stored.text());
}

export async function storeCovers(backend: Backend, listings: Listing[]) {
  for (const [index, { cover, coverPath }] of listings.entries()) {
    await storePhoto(backend, coverPath, await drawCover(cover ?? [600, 600], (index * 47) % 320));
  }
}
