import type { LocalImage } from '@/data/media/local-image';
import { framePhoto, type PhotoShape } from '@/data/media/photo-shape';
import type { EncodedPhoto, RenderedPhoto } from '@/data/media/render-photo';

/** Stands in for the phone's image service: the right size, and bytes that begin and end as a JPEG. */
export async function renderPhoto(image: LocalImage, shape: PhotoShape): Promise<RenderedPhoto> {
  const { width, height } = framePhoto(image, shape);
  const body = Uint8Array.of(0xff, 0xd8, 0xff, ...Buffer.from(image.uri), 0xff, 0xd9);
  return {
    encode: async (): Promise<EncodedPhoto> => ({ body, size: body.length, width, height }),
    encodeAsBase64: async () => Buffer.from(body).toString('base64'),
    release() {},
  };
}

let photos = 0;

/** A photo as the picker hands it over. */
export const takePhoto = (): LocalImage => ({
  uri: `file:///photo-${++photos}.jpg`,
  width: 4000,
  height: 3000,
});
