import type { Point, Rect, Size } from './geometry';
import { cropRect, type EditorScene } from './scene';

/** How the cropped picture lies on the stage; `scale` is stage points per base px. */
export interface PaintView {
  scale: number;
  offsetX: number;
  offsetY: number;
  crop: Rect;
}

/** The smallest travel of the finger, in stage points, that adds a point to a stroke. */
const STROKE_MIN_STEP_PX = 2;

export function paintView(scene: EditorScene, stage: Size): PaintView {
  const crop = cropRect(scene);
  const usable = stage.width > 0 && stage.height > 0 && crop.width > 0 && crop.height > 0;
  const scale = usable ? Math.min(stage.width / crop.width, stage.height / crop.height) : 1;
  return {
    scale,
    offsetX: (stage.width - crop.width * scale) / 2,
    offsetY: (stage.height - crop.height * scale) / 2,
    crop,
  };
}

/** The point of the picture under a point of the stage. */
export function paintPointToBase(view: PaintView, x: number, y: number): Point {
  if (!(view.scale > 0)) return { x: view.crop.x, y: view.crop.y };
  return {
    x: view.crop.x + (x - view.offsetX) / view.scale,
    y: view.crop.y + (y - view.offsetY) / view.scale,
  };
}

export function paintDisplayRect({ scale, offsetX, offsetY, crop }: PaintView): Rect {
  return { x: offsetX, y: offsetY, width: crop.width * scale, height: crop.height * scale };
}

/** The very list received when the finger has hardly moved. */
export function appendStrokePoint(
  points: readonly number[],
  point: Point,
  view: PaintView,
): readonly number[] {
  if (points.length >= 2) {
    const dx = point.x - points[points.length - 2]!;
    const dy = point.y - points[points.length - 1]!;
    const minimum = view.scale > 0 ? STROKE_MIN_STEP_PX / view.scale : 0;
    if (dx * dx + dy * dy < minimum * minimum) return points;
  }
  return [...points, point.x, point.y];
}
