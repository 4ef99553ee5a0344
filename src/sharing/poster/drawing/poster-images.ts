import type { SkImage } from '@shopify/react-native-skia';

import { APP_ICON, assetUri, WORDMARK } from '@/drawing/assets';
import { decodeImage } from '@/drawing/decode-image';

import type { PosterModel } from '../poster-model';

export type PosterImages = Record<'wordmark' | 'logo' | 'photo' | 'avatar', SkImage | null>;

async function decodeOrSkip(address: Promise<string> | string | null) {
  try {
    return address ? await decodeImage(await address) : null;
  } catch {
    return null;
  }
}

/** The card does without any image that can't be had. */
export async function loadPosterImages({
  photoUrl,
  avatarUrl,
}: PosterModel): Promise<PosterImages> {
  const [wordmark, logo, photo, avatar] = await Promise.all([
    decodeOrSkip(assetUri(WORDMARK)),
    decodeOrSkip(assetUri(APP_ICON)),
    decodeOrSkip(photoUrl),
    decodeOrSkip(avatarUrl),
  ]);
  return { wordmark, logo, photo, avatar };
}

export function disposePosterImages(images: PosterImages) {
  for (const image of Object.values(images)) image?.dispose();
}
