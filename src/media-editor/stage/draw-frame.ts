import {
  ClipOp,
  PaintStyle,
  Skia,
  type SkCanvas,
  type SkPicture,
} from '@shopify/react-native-skia';

import { photoRect, type CropView } from '../crop-geometry';
import { EditorColors } from '../editor-theme';
import type { Point, Rect, Size } from '../scene/geometry';
import type { PaintView } from '../scene/stage-mapping';

// Drawn on the UI thread while a crop gesture runs, hence the worklets.

/** The box around the selected layer, in picture space. */
export interface SelectionOutline extends Size {
  center: Point;
  radians: number;
}

export interface StageContent {
  base: Size;
  scene: SkPicture;
  /** The stroke under the finger. */
  live: SkPicture | null;
  view: PaintView;
  outline: SelectionOutline | null;
  /** Set while the crop frame lies over the photo. */
  crop: { circular: boolean; hasGuides: boolean } | null;
}

const OUTLINE_RADIUS = 6;
const OUTLINE_WIDTH = 1.5;

function makePaint(color: string, lineWidth?: number) {
  'worklet';
  const paint = Skia.Paint();
  paint.setAntiAlias(true);
  paint.setColor(Skia.Color(color));
  if (lineWidth !== undefined) {
    paint.setStyle(PaintStyle.Stroke);
    paint.setStrokeWidth(lineWidth);
  }
  return paint;
}

function drawOutline(canvas: SkCanvas, outline: SelectionOutline, scale: number) {
  'worklet';
  const { center, radians, width, height } = outline;
  const box = Skia.XYWHRect(-width / 2, -height / 2, width, height);
  const radius = OUTLINE_RADIUS / scale;
  const paint = makePaint(EditorColors.onPhoto, OUTLINE_WIDTH / scale);
  canvas.save();
  canvas.translate(center.x, center.y);
  canvas.rotate((radians * 180) / Math.PI, 0, 0);
  canvas.drawRRect(Skia.RRectXY(box, radius, radius), paint);
  canvas.restore();
  paint.dispose();
}

function drawCropped(canvas: SkCanvas, { scene, live, view, outline }: StageContent) {
  'worklet';
  const { scale, offsetX, offsetY, crop } = view;
  canvas.save();
  canvas.clipRect(
    Skia.XYWHRect(offsetX, offsetY, crop.width * scale, crop.height * scale),
    ClipOp.Intersect,
    true,
  );
  canvas.translate(offsetX - crop.x * scale, offsetY - crop.y * scale);
  canvas.scale(scale, scale);
  canvas.drawPicture(scene);
  if (live) canvas.drawPicture(live);
  if (outline) drawOutline(canvas, outline, scale);
  canvas.restore();
}

function drawGuides(canvas: SkCanvas, { x, y, width, height }: Rect) {
  'worklet';
  const paint = makePaint(EditorColors.guide, 1);
  for (const third of [1 / 3, 2 / 3]) {
    canvas.drawLine(x + width * third, y, x + width * third, y + height, paint);
    canvas.drawLine(x, y + height * third, x + width, y + height * third, paint);
  }
  paint.dispose();
}

function drawCropTool(canvas: SkCanvas, content: StageContent, cropView: CropView, frame: Rect) {
  'worklet';
  const photo = photoRect(cropView);
  const scale = photo.width / content.base.width;
  canvas.save();
  // A straightened photo reaches beyond what can be kept of it.
  canvas.clipRect(
    Skia.XYWHRect(photo.x, photo.y, photo.width, photo.height),
    ClipOp.Intersect,
    true,
  );
  canvas.translate(photo.x, photo.y);
  canvas.scale(scale, scale);
  canvas.drawPicture(content.scene);
  canvas.restore();
  if (!(frame.width > 0 && frame.height > 0)) return;

  const radius = content.crop?.circular ? Math.min(frame.width, frame.height) / 2 : 0;
  const hole = Skia.XYWHRect(frame.x, frame.y, frame.width, frame.height);
  const scrim = makePaint(EditorColors.scrim);
  canvas.save();
  canvas.clipRRect(Skia.RRectXY(hole, radius, radius), ClipOp.Difference, true);
  canvas.drawRect(Skia.XYWHRect(0, 0, cropView.stage.width, cropView.stage.height), scrim);
  canvas.restore();
  scrim.dispose();
  if (content.crop?.hasGuides && !content.crop.circular) drawGuides(canvas, frame);
}

/** Everything on the stage's canvas, in stage points. */
export function drawFrame(
  canvas: SkCanvas,
  content: StageContent,
  cropView: CropView,
  cropFrame: Rect,
) {
  'worklet';
  if (content.crop) drawCropTool(canvas, content, cropView, cropFrame);
  else drawCropped(canvas, content);
}
