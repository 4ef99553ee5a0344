import {
  ImageFormat,
  Skia,
  type SkCanvas,
  type SkImage,
  type SkPicture,
  type SkSize,
} from '@shopify/react-native-skia';

import { EditorError } from './editor-error';
import type { ImageFormatName } from './image-format';
import { using } from './paint';
import { makeRenderSurface } from './surfaces';

export interface EncodedImage<Format extends ImageFormatName> {
  bytes: Uint8Array;
  format: Format | 'png';
}

/** Records drawing commands; the caller owns the picture. */
export function recordPicture(size: SkSize, draw: (canvas: SkCanvas) => void): SkPicture {
  return using(Skia.PictureRecorder(), (recorder) => {
    draw(recorder.beginRecording(Skia.XYWHRect(0, 0, size.width, size.height)));
    return recorder.finishRecordingAsPicture();
  });
}

/** The caller owns the image. */
export function renderPicture(picture: SkPicture, size: SkSize): SkImage {
  const width = Math.max(1, Math.round(size.width));
  const height = Math.max(1, Math.round(size.height));
  const surface = makeRenderSurface(width, height);
  if (!surface) throw new EditorError('export_failed');
  return using(surface, () => {
    surface.getCanvas().drawPicture(picture);
    surface.flush();
    return surface.makeImageSnapshot();
  });
}

/** Draws into a new image, which the caller owns. */
export function renderImage(size: SkSize, draw: (canvas: SkCanvas) => void): SkImage {
  return using(recordPicture(size, draw), (picture) => renderPicture(picture, size));
}

function encode(image: SkImage, format: ImageFormat, quality: number) {
  const bytes: Uint8Array | null = image.encodeToBytes(format, quality);
  if (!bytes?.length) throw new Error('no bytes');
  return bytes;
}

/** A JPEG unless another format is named; a PNG where that fails. Quality is 0 to 1. */
export function encodeImage<Format extends ImageFormatName = 'jpeg'>(
  image: SkImage,
  quality: number,
  format = 'jpeg' as Format,
): EncodedImage<Format> {
  const codecs = { jpeg: ImageFormat.JPEG, png: ImageFormat.PNG, webp: ImageFormat.WEBP };
  const percent = Math.round(Math.min(1, Math.max(0, quality)) * 100);
  try {
    return { bytes: encode(image, codecs[format], percent), format };
  } catch {
    try {
      return { bytes: encode(image, ImageFormat.PNG, 100), format: 'png' };
    } catch (error) {
      throw new EditorError('export_failed', error);
    }
  }
}
