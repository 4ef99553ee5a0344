import { clamp } from '@/ui/clamp';

import {
  clampCenter,
  clampFrame,
  fitAspectRect,
  fitScale,
  frameBounds,
  MAX_ZOOM_FACTOR,
  MIN_FRAME_SIZE,
  zoomRange,
  type CropView,
} from '../crop-geometry';
import type { Point, Rect, Size } from '../scene/geometry';

/** What gestures and ratio choices have set; null stands for the default view. */
interface CropOverrides {
  zoom: number | null;
  center: Point | null;
  frame: Rect | null;
}

export const NO_OVERRIDES: CropOverrides = { zoom: null, center: null, frame: null };

export const isEmpty = ({ width, height }: Size) => !(width > 0 && height > 0);

/** The whole photo under a frame of the ratio, or under a frame as large as itself. */
function defaultView(base: Size, stage: Size, aspect: number | undefined) {
  if (isEmpty(base) || isEmpty(stage)) return null;
  const center = { x: stage.width / 2, y: stage.height / 2 };
  if (aspect !== undefined) {
    const frame = fitAspectRect({ x: 0, y: 0, ...stage }, aspect, center);
    const zoom = zoomRange({ natural: base, stage, zoom: 1, center }, frame).min;
    return { frame, zoom, center };
  }
  const scale = fitScale(base, stage);
  const width = base.width * scale;
  const height = base.height * scale;
  const frame = { x: center.x - width / 2, y: center.y - height / 2, width, height };
  return { frame, zoom: 1, center };
}

/** Frame, photo and limits of the crop tool for one drawing of the stage. */
export function cropState(
  base: Size,
  stage: Size,
  aspect: number | undefined,
  overrides: CropOverrides,
) {
  const limits = { minSize: MIN_FRAME_SIZE, aspect };
  const fallback = defaultView(base, stage, aspect);
  const source = overrides.frame ?? fallback?.frame ?? null;
  const loose: CropView = {
    natural: base,
    stage,
    zoom: overrides.zoom ?? fallback?.zoom ?? 1,
    center: overrides.center ?? fallback?.center ?? { x: stage.width / 2, y: stage.height / 2 },
  };
  const view = source ? { ...loose, center: clampCenter(loose, source) } : loose;
  const bounds = frameBounds(view);
  const frame = source && clampFrame(source, bounds, limits);
  const band = frame ? zoomRange(view, frame) : { min: 1, max: MAX_ZOOM_FACTOR };
  return { limits, view, bounds, frame, band };
}

/**
 * Keeps the same part of the photo under the frame on a stage of another size. The zoom gives way where
 * that frame wouldn't fit the turned stage, or would be too small to hold.
 */
export function rescaled(frame: Rect, view: CropView, stage: Size): CropOverrides {
  const before = fitScale(view.natural, view.stage) * view.zoom;
  const fitted = fitScale(view.natural, stage);
  const holdable = (before * MIN_FRAME_SIZE) / Math.min(frame.width, frame.height);
  const largest = before * Math.min(stage.width / frame.width, stage.height / frame.height);
  const scale = Math.min(Math.max(fitted * view.zoom, holdable), largest);

  const factor = scale / before;
  const width = frame.width * factor;
  const height = frame.height * factor;
  const from = { x: frame.x + frame.width / 2, y: frame.y + frame.height / 2 };
  const to = {
    x: clamp((from.x * stage.width) / view.stage.width, width / 2, stage.width - width / 2),
    y: clamp((from.y * stage.height) / view.stage.height, height / 2, stage.height - height / 2),
  };
  return {
    zoom: scale / fitted,
    center: {
      x: to.x + (view.center.x - from.x) * factor,
      y: to.y + (view.center.y - from.y) * factor,
    },
    frame: { x: to.x - width / 2, y: to.y - height / 2, width, height },
  };
}
