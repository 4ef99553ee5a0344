import { File } from 'expo-file-system';
import { Image } from 'expo-image';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

import type { LocalImage } from './local-image';
import { framePhoto, type PhotoShape } from './photo-shape';

export type EncodedPhoto = {
  body: Blob | Uint8Array<ArrayBuffer>;
  /** Bytes. */
  size: number;
  width: number;
  height: number;
};

/** A photo brought into shape, to be encoded as often as needed. Holds memory until released. */
export type RenderedPhoto = {
  encode: (quality: number) => Promise<EncodedPhoto>;
  encodeAsBase64: (quality: number) => Promise<string | undefined>;
  release: () => void;
};

// For photos whose size isn't known beforehand.
const LARGEST_LOADED_SIDE = 4096;
// What cameras write. Anything else may be transparent, which the system's JPEG turns black.
const OPAQUE_FILE = /\.(jpe?g|hei[cf])$/i;

/** How large the photo has to be in memory: a phone can't hold several of 48 megapixels. */
function neededSide({ width, height }: LocalImage, shape: PhotoShape) {
  if (!width || !height) return LARGEST_LOADED_SIDE;
  const frame = framePhoto({ width, height }, shape);
  const scale = Math.min(1, frame.width / frame.crop.width);
  return Math.ceil(Math.max(width, height) * scale);
}

async function loadPhoto(uri: string, side: number) {
  const loaded = await Image.loadAsync(uri, { maxWidth: side, maxHeight: side });
  if (!loaded.isAnimated) return loaded;
  loaded.release();
  // Android draws nothing from a moving picture, but reads its first frame from the file.
  const steps = ImageManipulator.manipulate(uri);
  return steps.renderAsync().finally(() => steps.release());
}

/** The photo as drawn: what else the file told, such as where it was taken, is gone. */
export async function renderPhoto(image: LocalImage, shape: PhotoShape): Promise<RenderedPhoto> {
  const side = neededSide(image, shape);
  const loaded = await loadPhoto(image.uri, side);
  const { crop, width, height } = framePhoto(loaded, shape);
  const steps = ImageManipulator.manipulate(loaded);
  if (crop.width !== loaded.width || crop.height !== loaded.height) steps.crop(crop);
  if (crop.width !== width || crop.height !== height) steps.resize({ width, height });
  const rendered = await steps.renderAsync().finally(() => {
    steps.release();
    loaded.release();
  });

  const save = async (quality: number, base64: boolean) => {
    const saved = await rendered.saveAsync({ format: SaveFormat.JPEG, compress: quality, base64 });
    return { ...saved, file: new File(saved.uri) };
  };
  if (!OPAQUE_FILE.test(image.uri)) {
    const saved = await rendered
      .saveAsync({ format: SaveFormat.PNG })
      .finally(() => rendered.release());
    const file = new File(saved.uri);
    const bytes = await file.bytes().finally(() => file.delete());
    return (await import('./on-white')).onWhite(bytes);
  }
  return {
    async encode(quality) {
      const { file, width, height } = await save(quality, false);
      const body = await file.bytes();
      file.delete();
      return { body, size: body.byteLength, width, height };
    },
    async encodeAsBase64(quality) {
      const { file, base64 } = await save(quality, true);
      file.delete();
      return base64;
    },
    release: () => rendered.release(),
  };
}

/** A file that is sent as it is. */
export async function readPhoto({ uri, width, height }: LocalImage): Promise<EncodedPhoto> {
  const body = await new File(uri).bytes();
  return { body, size: body.byteLength, width, height };
}
