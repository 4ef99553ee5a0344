import { AlphaType, ColorType, Skia, type SkImage } from '@shopify/react-native-skia';

import { downloadBytes } from './download';
import { MAX_PHOTO_PIXELS } from './image-format';

/** Safari refuses a canvas as large as a photo. */
const STRIP_ROWS = 256;

function readPixels(bitmap: ImageBitmap, width: number, height: number) {
  const strip = new OffscreenCanvas(width, Math.min(height, STRIP_ROWS));
  const context = strip.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('no canvas');
  context.globalCompositeOperation = 'copy';
  const pixels = new Uint8Array(4 * width * height);
  for (let top = 0; top < height; top += STRIP_ROWS) {
    context.drawImage(bitmap, 0, -top, width, height);
    const rows = Math.min(STRIP_ROWS, height - top);
    pixels.set(context.getImageData(0, 0, width, rows).data, 4 * width * top);
  }
  return pixels;
}

/**
 * The photo as it is meant to be seen, whichever way the camera was held. Decoded by the browser,
 * which does it beside the page's own thread; the drawing library would do it on that thread, and
 * again whenever the photo is larger than its cache.
 */
export async function decodeImage(uri: string): Promise<SkImage> {
  const bytes = await downloadBytes(uri);
  const bitmap = await createImageBitmap(new Blob([bytes]));
  try {
    const scale = Math.min(1, Math.sqrt(MAX_PHOTO_PIXELS / (bitmap.width * bitmap.height)));
    const width = Math.round(bitmap.width * scale);
    const height = Math.round(bitmap.height * scale);
    const pixels = readPixels(bitmap, width, height);
    const isJpeg = bytes[0] === 0xff;
    const alphaType = isJpeg ? AlphaType.Opaque : AlphaType.Unpremul;
    const image = Skia.Image.MakeImage(
      { width, height, alphaType, colorType: ColorType.RGBA_8888 },
      Skia.Data.fromBytes(pixels),
      4 * width,
    );
    if (!image) throw new Error('unreadable image');
    return image;
  } finally {
    bitmap.close();
  }
}
