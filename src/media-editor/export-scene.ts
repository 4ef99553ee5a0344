import type { LocalImage } from '@/data/media/local-image';
import { EditorError } from '@/drawing/editor-error';
import { writeImageBytes } from '@/drawing/image-files';
import { using } from '@/drawing/paint';
import { encodeImage, renderImage } from '@/drawing/render';

import type { DrawContext } from './drawing/draw-context';
import { drawScene } from './drawing/draw-scene';
import { hidesEverything } from './drawing/strokes';
import { boundExportSize } from './scene/geometry';
import { cropRect, type EditorScene } from './scene/scene';

const CROP_MAX_OUTPUT = 1600;
const CROP_JPEG_QUALITY = 0.85;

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
  const image = renderImage(size, (canvas) => {
    canvas.scale(scale, verticalScale);
    canvas.translate(-crop.x, -crop.y);
    drawScene(canvas, scene, { ...context, exportScale: scale });
  });
  const encoded = using(image, () => encodeImage(image, quality));
  return writeImageBytes(encoded, size);
}
