import { Image } from 'expo-image';
import { PixelRatio, Platform } from 'react-native';

import { mediaBase } from '@/data/backend';

/** The only widths asked of the media host, in device pixels: near sizes share one address. */
const MEDIA_WIDTHS = [160, 320, 640, 1080, 1600] as const;
const MEDIA_QUALITY = 70;

const LARGEST_WIDTH = 1600;
const MAX_PIXEL_RATIO = 3;
const WEBP_FIRST = 'image/webp,image/jpeg,*/*;q=0.8';
const AVIF_FIRST = `image/avif,${WEBP_FIRST}`;

export type PhotoLoadPhase = 'variant' | 'variant-retry' | 'original' | 'original-retry' | 'failed';

type PhotoSource = { uri: string; headers?: Record<string, string> };

/** The width to ask for when a photo is drawn `displayWidth` points wide. */
export function mediaWidth(displayWidth: number | undefined, pixelRatio: number | undefined) {
  if (displayWidth === undefined || Number.isNaN(displayWidth)) return LARGEST_WIDTH;
  const ratio = Math.min(Math.max(pixelRatio || 1, 1), MAX_PIXEL_RATIO);
  const needed = Math.ceil(Math.max(displayWidth, 0) * ratio);
  return MEDIA_WIDTHS.find((width) => width >= needed) ?? LARGEST_WIDTH;
}

/** The resized photo of a public address; addresses of other hosts stay as they are. */
export function mediaVariantSource(
  address: string,
  { width, quality = MEDIA_QUALITY, accept }: { width: number; quality?: number; accept?: string },
): PhotoSource {
  const isOurs = mediaBase !== '' && address.startsWith(`${mediaBase}/`);
  const path = isOurs ? address.slice(mediaBase.length + 1) : '';
  if (!path || path.startsWith('cdn-cgi/') || /[?#]/.test(path)) return { uri: address };
  const uri = `${mediaBase}/cdn-cgi/image/width=${width},quality=${quality},format=auto/${path}`;
  return accept ? { uri, headers: { Accept: accept } } : { uri };
}

/** The image formats that this device can show, best first. */
export function mediaAcceptHeader(
  platform: string,
  version: number,
  isAvifAllowed: boolean,
): string | undefined {
  if (platform === 'web') return undefined;
  const showsAvif = platform === 'ios' ? version >= 16 : version >= 31;
  return isAvifAllowed && showsAvif ? AVIF_FIRST : WEBP_FIRST;
}

export const MEDIA_ACCEPT = mediaAcceptHeader(Platform.OS, Number(Platform.Version), false);

export const initialPhotoLoadPhase = (isOriginal: boolean): PhotoLoadPhase =>
  isOriginal ? 'original' : 'variant';

export const isOriginalPhotoPhase = (phase: PhotoLoadPhase) =>
  phase === 'original' || phase === 'original-retry';

export function nextPhotoLoadPhase(phase: PhotoLoadPhase, isOriginal: boolean): PhotoLoadPhase {
  if (phase === 'variant') return 'variant-retry';
  if (phase === 'variant-retry') return 'original';
  return phase === 'original' && isOriginal ? 'original-retry' : 'failed';
}

/** Loads photos into the cache under the addresses that a Photo of this width will ask for. */
export function prefetchPhotos(addresses: string[], displayWidth?: number): void {
  if (addresses.length === 0) return;
  const width = mediaWidth(displayWidth, PixelRatio.get());
  const variants = addresses.map((address) => mediaVariantSource(address, { width }).uri);
  Image.prefetch(variants, {
    cachePolicy: 'memory-disk',
    headers: MEDIA_ACCEPT ? { Accept: MEDIA_ACCEPT } : undefined,
  }).catch(() => undefined);
}
