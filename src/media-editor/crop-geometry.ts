import { clamp } from '@/ui/clamp';

import type { Point, Rect, Size } from './scene/geometry';
import type { Crop } from './scene/scene';

// Gestures call everything here on the UI thread for every touch, hence the worklets.

/** The photo on the crop stage. */
export interface CropView {
  /** The photo after its quarter turns, in base px. */
  natural: Size;
  stage: Size;
  /** Magnification over the photo fitted into the stage. */
  zoom: number;
  /** The photo's centre in stage points. */
  center: Point;
}

interface CropLimits {
  minSize?: number;
  /** Width ÷ height; none for a free frame. */
  aspect?: number;
}

/** The letters name the edges that the handle moves. */
export type CropHandle = 'nw' | 'n' | 'ne' | 'e' | 'se' | 's' | 'sw' | 'w';

export const MIN_FRAME_SIZE = 56;
export const MAX_ZOOM_FACTOR = 6;

function noNegativeZero(value: number) {
  'worklet';
  return value === 0 ? 0 : value;
}

function usable({ width, height }: Size) {
  'worklet';
  return width > 0 && height > 0 && Number.isFinite(width) && Number.isFinite(height);
}

function normalizeAspect(aspect: number | undefined) {
  'worklet';
  return aspect !== undefined && Number.isFinite(aspect) && aspect > 0 ? aspect : undefined;
}

/** The factor that brings a size inside its limits; 1 when it already fits. */
function shrink(fitX: number, fitY: number) {
  'worklet';
  const factor = Math.min(1, fitX, fitY);
  return Number.isFinite(factor) && factor < 1 ? factor : 1;
}

export function fitScale(natural: Size, stage: Size) {
  'worklet';
  if (!usable(natural) || !usable(stage)) return 1;
  return Math.min(stage.width / natural.width, stage.height / natural.height);
}

function coverScale(natural: Size, size: Size) {
  'worklet';
  if (!usable(natural)) return 1;
  return Math.max(size.width / natural.width, size.height / natural.height);
}

function photoScale(view: CropView) {
  'worklet';
  return fitScale(view.natural, view.stage) * Math.max(1, view.zoom);
}

export function photoRect(view: CropView): Rect {
  'worklet';
  const scale = photoScale(view);
  const width = view.natural.width * scale;
  const height = view.natural.height * scale;
  return { x: view.center.x - width / 2, y: view.center.y - height / 2, width, height };
}

/** From the zoom at which the photo just covers the frame to six times that. */
export function zoomRange(view: CropView, frame: Size) {
  'worklet';
  const needed = coverScale(view.natural, frame) / fitScale(view.natural, view.stage);
  const min = Number.isFinite(needed) ? Math.max(1, needed) : 1;
  return { min, max: min * MAX_ZOOM_FACTOR };
}

function clampAxis(center: number, photoExtent: number, frameStart: number, frameExtent: number) {
  'worklet';
  if (photoExtent < frameExtent) return noNegativeZero(frameStart + frameExtent / 2);
  const low = frameStart + frameExtent - photoExtent / 2;
  return noNegativeZero(clamp(center, low, frameStart + photoExtent / 2));
}

/** The photo's centre, moved so that the photo covers the frame. */
export function clampCenter(view: CropView, frame: Rect): Point {
  'worklet';
  const photo = photoRect(view);
  return {
    x: clampAxis(view.center.x, photo.width, frame.x, frame.width),
    y: clampAxis(view.center.y, photo.height, frame.y, frame.height),
  };
}

/** The part of the photo that lies on the stage. */
export function frameBounds(view: CropView): Rect {
  'worklet';
  const photo = photoRect(view);
  const x = Math.max(0, photo.x);
  const y = Math.max(0, photo.y);
  const right = Math.min(view.stage.width, photo.x + photo.width);
  const bottom = Math.min(view.stage.height, photo.y + photo.height);
  return { x, y, width: Math.max(0, right - x), height: Math.max(0, bottom - y) };
}

export function clampFrame(proposed: Rect, bounds: Rect, limits: CropLimits = {}): Rect {
  'worklet';
  const aspect = normalizeAspect(limits.aspect);
  const min = Math.max(1, limits.minSize ?? 1);
  let width = Number.isFinite(proposed.width) && proposed.width > 0 ? proposed.width : min;
  let height = Number.isFinite(proposed.height) && proposed.height > 0 ? proposed.height : min;
  if (aspect === undefined) {
    width = Math.min(Math.max(width, min), bounds.width);
    height = Math.min(Math.max(height, min), bounds.height);
  } else {
    if (width / aspect >= height) height = width / aspect;
    else width = height * aspect;
    const grow = Math.max(1, min / width, min / height);
    const fit = shrink(bounds.width / (width * grow), bounds.height / (height * grow));
    width *= grow * fit;
    height *= grow * fit;
  }
  return {
    x: noNegativeZero(clamp(proposed.x, bounds.x, bounds.x + bounds.width - width)),
    y: noNegativeZero(clamp(proposed.y, bounds.y, bounds.y + bounds.height - height)),
    width,
    height,
  };
}

function along(start: number, extent: number, atStart: boolean, atEnd: boolean) {
  'worklet';
  if (atStart) return start;
  return atEnd ? start + extent : start + extent / 2;
}

export function handlePoint(frame: Rect, handle: CropHandle): Point {
  'worklet';
  return {
    x: along(frame.x, frame.width, handle.includes('w'), handle.includes('e')),
    y: along(frame.y, frame.height, handle.includes('n'), handle.includes('s')),
  };
}

/** The closest handle within the radius; the first in the list wins a tie. */
export function nearestHandle(
  point: Point,
  frame: Rect,
  handles: readonly CropHandle[],
  radius: number,
): CropHandle | null {
  'worklet';
  let nearest: CropHandle | null = null;
  let best = Infinity;
  for (const handle of handles) {
    const place = handlePoint(frame, handle);
    const distance = Math.hypot(point.x - place.x, point.y - place.y);
    if (distance <= radius && distance < best) {
      nearest = handle;
      best = distance;
    }
  }
  return nearest;
}

/** The frame with one handle dragged to the point; what lies opposite stays where it was. */
export function resizeFrame(
  frame: Rect,
  handle: CropHandle,
  point: Point,
  bounds: Rect,
  limits: CropLimits = {},
): Rect {
  'worklet';
  const aspect = normalizeAspect(limits.aspect);
  const min = Math.max(1, limits.minSize ?? 1);
  const movesLeft = handle.includes('w');
  const movesRight = handle.includes('e');
  const movesTop = handle.includes('n');
  const movesBottom = handle.includes('s');
  const frameRight = frame.x + frame.width;
  const frameBottom = frame.y + frame.height;
  const boundsRight = bounds.x + bounds.width;
  const boundsBottom = bounds.y + bounds.height;

  const left = movesLeft ? clamp(point.x, bounds.x, frameRight - min) : frame.x;
  const right = movesRight ? clamp(point.x, frame.x + min, boundsRight) : frameRight;
  const top = movesTop ? clamp(point.y, bounds.y, frameBottom - min) : frame.y;
  const bottom = movesBottom ? clamp(point.y, frame.y + min, boundsBottom) : frameBottom;
  let width = Math.max(min, right - left);
  let height = Math.max(min, bottom - top);

  let roomX = bounds.width;
  if (movesLeft) roomX = right - bounds.x;
  else if (movesRight) roomX = boundsRight - left;
  let roomY = bounds.height;
  if (movesTop) roomY = bottom - bounds.y;
  else if (movesBottom) roomY = boundsBottom - top;

  if (aspect === undefined) {
    width = Math.min(width, roomX);
    height = Math.min(height, roomY);
  } else {
    if (!movesLeft && !movesRight) {
      width = height * aspect;
    } else if (!movesTop && !movesBottom) {
      height = width / aspect;
    } else {
      // The size of the right ratio that lies closest to the dragged one.
      height = (width * aspect + height) / (aspect * aspect + 1);
      width = height * aspect;
    }
    const fit = shrink(roomX / width, roomY / height);
    width *= fit;
    height *= fit;
  }

  let x = frame.x + frame.width / 2 - width / 2;
  if (movesLeft) x = right - width;
  else if (movesRight) x = left;
  let y = frame.y + frame.height / 2 - height / 2;
  if (movesTop) y = bottom - height;
  else if (movesBottom) y = top;
  return clampFrame({ x, y, width, height }, bounds, { minSize: min, aspect });
}

/** The largest frame of the ratio inside the bounds, around the centre where it fits. */
export function fitAspectRect(bounds: Rect, aspect?: number, center?: Point): Rect {
  'worklet';
  const ratio = normalizeAspect(aspect) ?? 1;
  let width = bounds.width;
  let height = width / ratio;
  if (height > bounds.height) {
    height = bounds.height;
    width = height * ratio;
  }
  const x = (center?.x ?? bounds.x + bounds.width / 2) - width / 2;
  const y = (center?.y ?? bounds.y + bounds.height / 2) - height / 2;
  return clampFrame({ x, y, width, height }, bounds, { aspect: ratio });
}

/** The photo's centre that keeps what lies under the anchor in place while the zoom changes. */
export function zoomAroundPoint(view: CropView, zoom: number, anchor: Point): Point {
  'worklet';
  const before = photoScale(view);
  const ratio = photoScale({ ...view, zoom }) / before;
  if (!(before > 0) || !Number.isFinite(ratio)) return view.center;
  return {
    x: anchor.x + (view.center.x - anchor.x) * ratio,
    y: anchor.y + (view.center.y - anchor.y) * ratio,
  };
}

export function pinchPan(startCenter: Point, startFocal: Point, focal: Point): Point {
  'worklet';
  return {
    x: startCenter.x + focal.x - startFocal.x,
    y: startCenter.y + focal.y - startFocal.y,
  };
}

/** The frame in whole base px, at least 1 × 1 and inside the photo. */
export function rectToImageCrop(frame: Rect, view: CropView): Crop {
  'worklet';
  const { natural } = view;
  const scale = photoScale(view);
  if (!Number.isFinite(scale) || scale <= 0 || !usable(natural)) {
    return { originX: 0, originY: 0, width: natural.width, height: natural.height };
  }
  const photo = photoRect(view);
  const width = Math.min(natural.width, Math.max(1, Math.round(frame.width / scale)));
  const height = Math.min(natural.height, Math.max(1, Math.round(frame.height / scale)));
  return {
    originX: noNegativeZero(
      clamp(Math.round((frame.x - photo.x) / scale), 0, natural.width - width),
    ),
    originY: noNegativeZero(
      clamp(Math.round((frame.y - photo.y) / scale), 0, natural.height - height),
    ),
    width,
    height,
  };
}
