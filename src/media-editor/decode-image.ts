import { Skia, type SkImage } from '@shopify/react-native-skia';

import { readImageBytes } from './image-bytes';

/** The photo as it is meant to be seen, whichever way the camera was held. */
export async function decodeImage(uri: string): Promise<SkImage> {
  const data = Skia.Data.fromBytes(await readImageBytes(uri));
  const image = Skia.Image.MakeImageFromEncoded(data);
  data.dispose();
  if (!image || image.width() < 1 || image.height() < 1) throw new Error('unreadable image');
  return image;
}
