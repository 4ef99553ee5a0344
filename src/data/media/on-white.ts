import { ImageFormat, Skia } from '@shopify/react-native-skia';

import type { RenderedPhoto } from './render-photo';

/** A picture laid on white, for phones, whose own image service can't put anything behind one. */
export function onWhite(png: Uint8Array): RenderedPhoto {
  const data = Skia.Data.fromBytes(png);
  const picture = Skia.Image.MakeImageFromEncoded(data);
  const surface = picture && Skia.Surface.Make(picture.width(), picture.height());
  if (picture && surface) {
    surface.getCanvas().drawColor(Skia.Color('white'));
    surface.getCanvas().drawImage(picture, 0, 0);
  }
  const photo = surface?.makeImageSnapshot();
  for (const used of [surface, picture, data]) used?.dispose();
  if (!photo) throw new Error('photo_encoding_failed');

  return {
    async encode(quality) {
      const body = new Uint8Array(photo.encodeToBytes(ImageFormat.JPEG, quality * 100));
      return { body, size: body.byteLength, width: photo.width(), height: photo.height() };
    },
    encodeAsBase64: async (quality) => photo.encodeToBase64(ImageFormat.JPEG, quality * 100),
    release: () => photo.dispose(),
  };
}
