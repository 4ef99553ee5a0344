import { createOrder } from '@/data/in-order';

import type { LocalImage } from './local-image';
import { framePhoto, type PhotoShape } from './photo-shape';
import { startPhotoWorker } from './photo-worker';
import type { EncodedPhoto, RenderedPhoto } from './render-photo';

// Unpacked, a photo of 48 megapixels takes 200 MB: only one is at any time.
const inOrder = createOrder();

const readFile = async (uri: string) => (await fetch(uri)).blob();

function toBase64(blob: Blob): Promise<string | undefined> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(',')[1]);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

/** Browsers show what there is of a damaged photo, but unpack only whole ones. */
async function unpack(file: Blob, { uri }: LocalImage): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(file);
  } catch {
    const shown = new Image();
    shown.src = uri;
    await shown.decode();
    const canvas = new OffscreenCanvas(shown.naturalWidth, shown.naturalHeight);
    canvas.getContext('2d')!.drawImage(shown, 0, 0);
    return canvas.transferToImageBitmap();
  }
}

/** The photo as drawn: what else the file told, such as where it was taken, is gone. */
export async function renderPhoto(image: LocalImage, shape: PhotoShape): Promise<RenderedPhoto> {
  const file = await readFile(image.uri);
  const worker = startPhotoWorker();
  const { width, height } = await inOrder(async () => {
    const photo = await unpack(file, image);
    const frame = framePhoto(photo, shape);
    await worker.draw(photo, frame);
    return frame;
  }).catch((error: unknown) => {
    worker.stop();
    throw error;
  });

  return {
    async encode(quality) {
      const body = await worker.toJpeg(quality);
      return { body, size: body.size, width, height };
    },
    encodeAsBase64: async (quality) => toBase64(await worker.toJpeg(quality)),
    release: worker.stop,
  };
}

/** A file that is sent as it is. */
export async function readPhoto({ uri, width, height }: LocalImage): Promise<EncodedPhoto> {
  const body = await readFile(uri);
  return { body, size: body.size, width, height };
}
