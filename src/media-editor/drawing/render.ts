import {
  ImageFormat,
  Skia,
  type SkCanvas,
  type SkImage,
  type SkPicture,
} from '@shopify/react-native-skia';

import { EditorError } from '../editor-error';
import type { EditedImageFormat } from '../image-format';
import type { Size } from '../scene/geometry';
import { using } from './paint';
import { makeRenderSurface } from './surfaces';

export interface EncodedImage {
  bytes: Uint8Array;
  format: EditedImageFormat;
}

/** Records drawing commands; the caller owns the picture. */
export function recordPicture(size: Size, draw: (canvas: SkCanvas) => void): SkPicture {
  return using(Skia.PictureRecorder(), (recorder) => {
    draw(recorder.beginRecording(Skia.XYWHRect(0, 0, size.width, size.height)));
    return recorder.finishRecordingAsPicture();
  });
}

/** The caller owns the image. */
export function renderPicture(picture: SkPicture, size: Size): SkImage {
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

function encode(image: SkImage, format: ImageFormat, quality: number) {
  const bytes: Uint8Array | null = image.encodeToBytes(format, quality);
  if (!bytes?.length) throw new Error('no bytes');
  return bytes;
}

/** A JPEG; a PNG where that fails. Quality is 0 to 1. */
export function encodeImage(image: SkImage, quality: number): EncodedImage {
  const percent = Math.round(Math.min(1, Math.max(0, quality)) * 100);
  try {
    return { bytes: encode(image, ImageFormat.JPEG, percent), format: 'jpeg' };
  } catch {
    try {
      return { bytes: encode(image, ImageFormat.PNG, 100), format: 'png' };
    } catch (error) {
      throw new EditorError('export_failed', error);
    }
  }
}
