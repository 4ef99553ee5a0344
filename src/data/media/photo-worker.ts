import type { PhotoFrame } from './photo-shape';

// As text: a file of its own would have to be fetched, and the bundler would wrap it.
const SOURCE = `
  let canvas;
  function draw({ photo, frame: { crop, width, height } }) {
    // Straight to the final size: browsers give up on canvases as large as a phone's photos.
    canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext('2d');
    // JPEG has no transparency; without this it turns black.
    context.fillStyle = 'white';
    context.fillRect(0, 0, width, height);
    context.imageSmoothingQuality = 'high';
    context.drawImage(photo, crop.originX, crop.originY, crop.width, crop.height, 0, 0, width, height);
    // Reading a pixel makes the browser draw now, not later while holding on to the photo.
    context.getImageData(0, 0, 1, 1);
    photo.close();
    return true;
  }
  onmessage = async ({ data }) => {
    try {
      postMessage(data.photo ? draw(data) : await canvas.convertToBlob(data));
    } catch {
      postMessage(null);
    }
  };
`;

let address: string | undefined;

/** Reduces and encodes one photo beside the page, which would stand still for it. One task at a time. */
export function startPhotoWorker() {
  address ??= URL.createObjectURL(new Blob([SOURCE], { type: 'text/javascript' }));
  const worker = new Worker(address);
  let hasFailed = false;
  let answer = (_: unknown) => {};
  worker.onmessage = ({ data }) => answer(data);
  worker.onerror = () => {
    hasFailed = true;
    answer(null);
  };

  const ask = <Answer>(task: object, handedOver: Transferable[] = []) =>
    new Promise<Answer>((resolve, reject) => {
      answer = (data) =>
        data ? resolve(data as Answer) : reject(new Error('photo_encoding_failed'));
      if (hasFailed) answer(null);
      else worker.postMessage(task, handedOver);
    });

  return {
    draw: (photo: ImageBitmap, frame: PhotoFrame) => ask({ photo, frame }, [photo]),
    toJpeg: (quality: number) => ask<Blob>({ type: 'image/jpeg', quality }),
    stop: () => worker.terminate(),
  };
}
