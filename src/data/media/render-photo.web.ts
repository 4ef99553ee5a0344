import { createOrder } from '@/data/in-order';

import type { LocalImage } from './local-image';
import { framePhoto, type PhotoShape } from './photo-shape';
import type { EncodedPhoto, RenderedPhoto } from './render-photo';

// Unpacked, a photo of 48 megapixels takes 200 MB: only one is at any time.
const inOrder = createOrder();

const readFile = async (uri: string) => (await fetch(uri)).blob();

function toJpeg(canvas: HTMLCanvasElement, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (blob) => (blob ? resolve(blob) : reject(new Error('photo_encoding_failed'))),
      'image/jpeg',
      quality,
    ),
  );
}

function toBase64(blob: Blob): Promise<string | undefined> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(',')[1]);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

/** Draws straight to the final size: browsers give up on canvases as large as a phone's photos. */
function draw(photo: ImageBitmap, shape: PhotoShape): HTMLCanvasElement {
  const { crop, width, height } = framePhoto(photo, shape);
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) throw new Error('photo_encoding_failed');
  // JPEG has no transparency; without this it turns black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = 'high';
  const { originX, originY } = crop;
  context.drawImage(photo, originX, originY, crop.width, crop.height, 0, 0, width, height);
  // Reading a pixel makes the browser draw now, not later while holding on to the photo.
  context.getImageData(0, 0, 1, 1);
  return canvas;
}

/** The photo as drawn: what else the file told, such as where it was taken, is gone. */
export async function renderPhoto(image: LocalImage, shape: PhotoShape): Promise<RenderedPhoto> {
  const file = await readFile(image.uri);
  const canvas = await inOrder(async () => {
    const photo = await createImageBitmap(file);
    try {
      return draw(photo, shape);
    } finally {
      photo.close();
    }
  });
  const { width, height } = canvas;

  return {
    async encode(quality) {
      const body = await toJpeg(canvas, quality);
      return { body, size: body.size, width, height };
    },
    encodeAsBase64: async (quality) => toBase64(await toJpeg(canvas, quality)),
    release() {
      canvas.width = 0;
      canvas.height = 0;
    },
  };
}

/** A file that is sent as it is. */
export async function readPhoto({ uri, width, height }: LocalImage): Promise<EncodedPhoto> {
  const body = await readFile(uri);
  return { body, size: body.size, width, height };
}
