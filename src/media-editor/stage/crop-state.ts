import {
  clampCenter,
  clampFrame,
  fitAspectRect,
  fitScale,
  frameBounds,
  MAX_ZOOM_FACTOR,
  MIN_FRAME_SIZE,
  scaleRect,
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

const isEmpty = ({ width, height }: Size) => !(width > 0 && height > 0);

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

/** Carries the view over to another size of the stage. */
export function rescaled(overrides: CropOverrides, from: Size, to: Size): CropOverrides {
  const { center, frame } = overrides;
  const canScale = !isEmpty(from) && !isEmpty(to);
  return {
    ...overrides,
    frame: frame && scaleRect(frame, from, to),
    center:
      center && canScale
        ? { x: (center.x * to.width) / from.width, y: (center.y * to.height) / from.height }
        : center,
  };
}
