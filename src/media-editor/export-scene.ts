import type { LocalImage } from '@/data/media/local-image';

import type { DrawContext } from './drawing/draw-context';
import { drawScene } from './drawing/draw-scene';
import { using } from './drawing/paint';
import { encodeImage, recordPicture, renderPicture } from './drawing/render';
import { hidesEverything } from './drawing/strokes';
import { EditorError } from './editor-error';
import { writeImageBytes } from './image-files';
import { boundExportSize } from './scene/geometry';
import { cropRect, type EditorScene } from './scene/scene';

export const CROP_MAX_OUTPUT = 1600;
export const CROP_JPEG_QUALITY = 0.85;

interface ExportOptions {
  /** Longest side in pixels. */
  maxOutput?: number;
  /** 0 to 1. */
  quality?: number;
}

/** Draws the scene once more, cropped and at output size, into a new file. */
export async function exportScene(
  scene: EditorScene,
  context: DrawContext,
  { maxOutput = CROP_MAX_OUTPUT, quality = CROP_JPEG_QUALITY }: ExportOptions = {},
): Promise<LocalImage> {
  if (!hidesEverything(scene, context)) throw new EditorError('export_failed');
  const crop = cropRect(scene);
  const size = boundExportSize(crop, maxOutput);
  const scale = size.width / crop.width;
  // Where the width was rounded down, a tall photo would end short and leave a black line below.
  const verticalScale = Math.max(scale, size.height / crop.height);
  const picture = recordPicture(size, (canvas) => {
    canvas.scale(scale, verticalScale);
    canvas.translate(-crop.x, -crop.y);
    drawScene(canvas, scene, context);
  });
  const encoded = using(picture, () =>
    using(renderPicture(picture, size), (image) => encodeImage(image, quality)),
  );
  return writeImageBytes(encoded, size);
}
