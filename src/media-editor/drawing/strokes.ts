import {
  ClipOp,
  Skia,
  StrokeCap,
  StrokeJoin,
  type SkCanvas,
  type SkPath,
} from '@shopify/react-native-skia';

import { isolated, using, withLine } from '@/drawing/paint';

import type { EditorScene, StrokeLayer } from '../scene/scene';
import type { DrawContext } from './draw-context';
import { drawPixelated } from './photo';

/** A smooth line through the middles between the points; one point gives a dot. */
function pathFromPoints(points: readonly number[]): SkPath {
  const builder = Skia.PathBuilder.Make();
  return using(builder, () => {
    const count = Math.floor(points.length / 2);
    if (count > 0) {
      const x = (i: number) => points[2 * i]!;
      const y = (i: number) => points[2 * i + 1]!;
      builder.moveTo(x(0), y(0));
      for (let i = 1; i < count - 1; i += 1) {
        builder.quadTo(x(i), y(i), (x(i) + x(i + 1)) / 2, (y(i) + y(i + 1)) / 2);
      }
      builder.lineTo(x(count - 1), y(count - 1));
    }
    return builder.build();
  });
}

function drawInk(canvas: SkCanvas, { points, width, color = '#FFFFFF' }: StrokeLayer) {
  using(pathFromPoints(points), (path) =>
    withLine(color, width, (paint) => canvas.drawPath(path, paint)),
  );
}

function mosaicOutline({ points, width }: StrokeLayer) {
  return using(pathFromPoints(points), (path) => {
    const outline = Skia.Path.Stroke(path, {
      width,
      cap: StrokeCap.Round,
      join: StrokeJoin.Round,
    });
    return outline && !outline.isEmpty() ? outline : null;
  });
}

function drawMosaic(
  canvas: SkCanvas,
  scene: EditorScene,
  layer: StrokeLayer,
  { mosaics }: DrawContext,
) {
  const mosaic = mosaics?.get(layer.block ?? 1);
  const outline = mosaic && mosaicOutline(layer);
  if (!outline) return;
  using(outline, () =>
    isolated(canvas, () => {
      canvas.clipPath(outline, ClipOp.Intersect, true);
      drawPixelated(canvas, scene, mosaic);
    }),
  );
}

export function drawStroke(
  canvas: SkCanvas,
  scene: EditorScene,
  layer: StrokeLayer,
  context: DrawContext,
) {
  if (layer.effect === 'ink') drawInk(canvas, layer);
  else drawMosaic(canvas, scene, layer, context);
}

/** Whether every mosaic stroke can really be drawn, so that nothing hidden is saved readable. */
export function hidesEverything({ layers }: EditorScene, { mosaics }: DrawContext) {
  return layers.every((layer) => {
    if (layer.kind !== 'stroke' || layer.effect !== 'mosaic') return true;
    const outline = mosaics?.has(layer.block ?? 1) ? mosaicOutline(layer) : null;
    outline?.dispose();
    return outline !== null;
  });
}
