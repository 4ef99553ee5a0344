import { clamp } from '@/ui/clamp';

import { turnPoint, type Point, type Size } from '../scene/geometry';
import type { EditorScene, MovableLayer } from '../scene/scene';
import { paintDisplayRect, type PaintView } from '../scene/stage-mapping';
import { straightenTransform, toPicturePoint } from '../scene/straighten';
import type { SelectionOutline } from './draw-frame';

export const DELETE_BUTTON = 32;
const BESIDE_CORNER = 22;

/** The box around a layer as it is seen, straightened with the photo. */
export function selectionOutline(
  scene: EditorScene,
  layer: MovableLayer,
  { width, height }: Size,
): SelectionOutline {
  const { scale, radians } = straightenTransform(scene);
  return {
    center: toPicturePoint(scene, layer),
    radians: layer.rotation + radians,
    width: width * scale,
    height: height * scale,
  };
}

/** The delete button's centre in the drawing area: beside the box's upper right corner. */
export function deleteButtonCenter(outline: SelectionOutline, view: PaintView): Point {
  const corner = turnPoint({ x: outline.width / 2, y: -outline.height / 2 }, outline.radians);
  const length = Math.hypot(corner.x, corner.y) || 1;
  const at = (axis: 'x' | 'y', offset: number) =>
    offset +
    (outline.center[axis] + corner[axis] - view.crop[axis]) * view.scale +
    (corner[axis] / length) * BESIDE_CORNER;
  const paintDisplay = paintDisplayRect(view);
  const margin = DELETE_BUTTON / 2;
  return {
    x: clamp(
      at('x', view.offsetX),
      paintDisplay.x + margin,
      paintDisplay.x + paintDisplay.width - margin,
    ),
    y: clamp(
      at('y', view.offsetY),
      paintDisplay.y + margin,
      paintDisplay.y + paintDisplay.height - margin,
    ),
  };
}
