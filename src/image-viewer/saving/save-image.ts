import { releaseImageUri } from '@/data/media/image-uri';
import { writeCacheFile } from '@/drawing/cache-files';
import { readImageBytes } from '@/drawing/image-bytes';
import { loadDrawing } from '@/drawing/load-drawing';

import type { ViewerImage } from '../viewer-image';
import {
  addToLibrary,
  canShareFiles,
  describeFile,
  requireLibraryAccess,
  shareFile,
} from './device-images';
import { ImageActionError } from './image-action-error';
import { imageFilename, imageMimeType, isRemoteImage, type ImageFile } from './image-names';

async function localImageFile(image: ViewerImage): Promise<ImageFile> {
  const filename = imageFilename(image);
  if (!isRemoteImage(image.uri)) {
    const { name, type } = await describeFile(image.uri, filename);
    return { uri: image.uri, name, mimeType: imageMimeType(name, type) };
  }
  const mimeType = imageMimeType(filename);
  const uri = writeCacheFile('image-viewer', filename, await readImageBytes(image.uri), mimeType);
  return { uri, name: filename, mimeType };
}

/** Works on the image as a file of this device, and lets go of a copy made for that. */
async function withLocalFile(image: ViewerImage, work: (file: ImageFile) => Promise<void>) {
  try {
    const file = await localImageFile(image);
    await work(file).finally(() => releaseImageUri(file.uri, image.uri));
  } catch (error) {
    throw new ImageActionError('download_failed', error);
  }
}

/** Into the photo library, with the watermark unless the image forbids it; a download in browsers. */
export async function saveImage(image: ViewerImage) {
  await requireLibraryAccess();
  const { watermark } = image;
  await withLocalFile(image, async (file) => {
    if (watermark === false) return addToLibrary(file);
    await loadDrawing();
    const { addImageWatermark } = await import('./watermark');
    const stamped = await addImageWatermark(file, watermark?.label);
    await addToLibrary(stamped).finally(() => releaseImageUri(stamped.uri));
  });
}

/** Hands the file as it is to the system's share sheet. */
export async function shareImage(image: ViewerImage) {
  if (!(await canShareFiles())) throw new ImageActionError('share_unavailable');
  await withLocalFile(image, (file) => shareFile(file, imageFilename(image)));
}
