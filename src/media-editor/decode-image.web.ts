import { AlphaType, ColorType, Skia, type SkImage } from '@shopify/react-native-skia';

/**
 * The photo as it is meant to be seen, whichever way the camera was held. Decoded by the browser,
 * which does it beside the page's own thread; the drawing library would do it on that thread, and
 * again whenever the photo is larger than its cache.
 */
export async function decodeImage(uri: string): Promise<SkImage> {
  const response = await fetch(uri);
  if (!response.ok) throw new Error(`http ${response.status}`);
  const file = await response.blob();
  const bitmap = await createImageBitmap(file);
  const { width, height } = bitmap;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('no canvas');
  context.drawImage(bitmap, 0, 0);
  bitmap.close();
  const { data } = context.getImageData(0, 0, width, height);
  const image = Skia.Image.MakeImage(
    {
      width,
      height,
      alphaType: file.type === 'image/jpeg' ? AlphaType.Opaque : AlphaType.Unpremul,
      colorType: ColorType.RGBA_8888,
    },
    Skia.Data.fromBytes(new Uint8Array(data.buffer)),
    width * 4,
  );
  if (!image) throw new Error('unreadable image');
  return image;
}
