import { Skia, type SkImage } from '@shopify/react-native-skia';
import { File } from 'expo-file-system';
import { Image } from 'expo-image';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

import { readImageBytes } from './image-bytes';
import { MAX_PHOTO_PIXELS } from './image-format';
import { using } from './paint';

const CONVERTED = { maxWidth: 4096, maxHeight: 4096 };

/** Null for a format that the drawing library does not read, and for too many pixels. */
function decodeBytes(bytes: Uint8Array) {
  const encoded = using(Skia.Data.fromBytes(bytes), (data) =>
    Skia.Image.MakeImageFromEncoded(data),
  );
  if (!encoded) return null;
  return using(encoded, () =>
    // Left encoded, it would be decoded again for the screen, for every mosaic and for the export.
    encoded.width() * encoded.height() > MAX_PHOTO_PIXELS ? null : encoded.makeNonTextureImage(),
  );
}

/** The system reads what the phone's camera writes, HEIC included, and reduces while it reads. */
async function convertToJpeg(uri: string) {
  const loaded = await Image.loadAsync(uri, CONVERTED);
  const steps = ImageManipulator.manipulate(loaded);
  const rendered = await steps.renderAsync();
  try {
    const saved = await rendered.saveAsync({ format: SaveFormat.JPEG, compress: 0.97 });
    const file = new File(saved.uri);
    const bytes = await file.bytes();
    file.delete();
    return bytes;
  } finally {
    rendered.release();
    steps.release();
    loaded.release();
  }
}

/** The photo as it is meant to be seen, whichever way the camera was held. */
export async function decodeImage(uri: string): Promise<SkImage> {
  const image = decodeBytes(await readImageBytes(uri)) ?? decodeBytes(await convertToJpeg(uri));
  if (!image) throw new Error('unreadable image');
  return image;
}
