import { clamp } from '@/ui/clamp';

// Translations and focal points are measured from the centre of the viewport. A worklet sees only
// what stands above it in the file, and no constant that is named in a parameter's default.

export type Size = { width: number; height: number };
export type Point = { x: number; y: number };

export const MIN_SCALE = 1;
export const MAX_SCALE = 5;
export const DOUBLE_TAP_SCALE = 2.5;
export const ZOOM_STEP = 1.4;
/** How far a pinch may go past the limits while the fingers are down. */
const SCALE_OVERSHOOT = 1.25;
const RUBBER_RESISTANCE = 0.55;
const PAGE_THRESHOLD_RATIO = 0.25;
const PAGE_VELOCITY = 500;
const DISMISS_RATIO = 0.22;
const DISMISS_VELOCITY = 900;
const BACKDROP_FLOOR = 0.15;

/** How far a finger travels before its drag is given a meaning. */
export const PAN_SLOP = 6;
export const PAN_NONE = 0;
export const PAN_IMAGE = 1;
export const PAN_PAGE = 2;
export const PAN_DISMISS = 3;

/** The image fitted into the viewport; the viewport itself while the image's size is unknown. */
export function containSize(width: number | undefined, height: number | undefined, viewport: Size) {
  'worklet';
  if (!width || !height || width < 0 || height < 0) return viewport;
  const ratio = Math.min(viewport.width / width, viewport.height / height);
  return { width: width * ratio, height: height * ratio };
}

function maxTranslate(displayLength: number, viewportLength: number, scale: number) {
  'worklet';
  return Math.max(0, (displayLength * scale - viewportLength) / 2);
}

/** How far the image may move before one of its edges comes inside the viewport. */
export function translateBounds(display: Size, viewport: Size, scale: number): Point {
  'worklet';
  return {
    x: maxTranslate(display.width, viewport.width, scale),
    y: maxTranslate(display.height, viewport.height, scale),
  };
}

export function clampTranslation({ x, y }: Point, display: Size, viewport: Size, scale: number) {
  'worklet';
  const bounds = translateBounds(display, viewport, scale);
  return { x: clamp(x, -bounds.x, bounds.x), y: clamp(y, -bounds.y, bounds.y) };
}

/** Grows ever more slowly and never reaches the dimension. */
function rubberBand(overshoot: number, dimension: number) {
  'worklet';
  if (overshoot === 0 || dimension <= 0) return 0;
  const share = 1 - 1 / ((Math.abs(overshoot) * RUBBER_RESISTANCE) / dimension + 1);
  return Math.sign(overshoot) * share * dimension;
}

export function withRubberBand(value: number, min: number, max: number, dimension: number) {
  'worklet';
  if (value > max) return max + rubberBand(value - max, dimension);
  return value < min ? min + rubberBand(value - min, dimension) : value;
}

export function rubberBandScale(raw: number) {
  'worklet';
  return clamp(raw, MIN_SCALE / SCALE_OVERSHOOT, MAX_SCALE * SCALE_OVERSHOOT);
}

/** The point of the image that lies under the focal point. */
export function pinchOrigin(focal: Point, translation: Point, scale: number): Point {
  'worklet';
  return { x: (focal.x - translation.x) / scale, y: (focal.y - translation.y) / scale };
}

/** The translation that puts a point of the image under the focal point. */
export function pinchTranslation(focal: Point, origin: Point, scale: number): Point {
  'worklet';
  return { x: focal.x - origin.x * scale, y: focal.y - origin.y * scale };
}

export function focalZoomTranslation(focal: Point, from: Point & { scale: number }, scale: number) {
  'worklet';
  return pinchTranslation(focal, pinchOrigin(focal, from, from.scale), scale);
}

/** What the image takes of an offset, and what is left over for the pager. */
export function panSpill(desired: number, bound: number) {
  'worklet';
  if (desired > bound) return { value: bound, spill: desired - bound };
  if (desired < -bound) return { value: 0 - bound, spill: desired + bound };
  return { value: desired, spill: 0 };
}

export function canHandOff(spill: number, index: number, count: number) {
  'worklet';
  return spill > 0 ? index > 0 : spill < 0 && index < count - 1;
}

export function pagerOffset(index: number, viewportWidth: number) {
  'worklet';
  return 0 - index * viewportWidth;
}

export function pagerBounds(count: number, viewportWidth: number) {
  'worklet';
  return { min: pagerOffset(Math.max(0, count - 1), viewportWidth), max: 0 };
}

type Release = {
  pagerX: number;
  velocityX: number;
  viewportWidth: number;
  currentIndex: number;
  count: number;
};

/** One page at most; speed wins over distance. */
export function nextPageIndex({ pagerX, velocityX, viewportWidth, currentIndex, count }: Release) {
  'worklet';
  if (count <= 1 || viewportWidth <= 0) return 0;
  const travelled = pagerX - pagerOffset(currentIndex, viewportWidth);
  const isFlung = Math.abs(velocityX) > PAGE_VELOCITY;
  const isDragged = Math.abs(travelled) > viewportWidth * PAGE_THRESHOLD_RATIO;
  const direction = isFlung || isDragged ? Math.sign(isFlung ? velocityX : travelled) : 0;
  return clamp(currentIndex - direction, 0, count - 1);
}

export function resolvePanMode(dx: number, dy: number, scale: number, count: number) {
  'worklet';
  if (scale > MIN_SCALE) return PAN_IMAGE;
  return Math.abs(dy) > Math.abs(dx) || count <= 1 ? PAN_DISMISS : PAN_PAGE;
}

/** Full at half the viewport's height, up or down. */
export function dismissProgress(dy: number, viewportHeight: number) {
  'worklet';
  return viewportHeight > 0 ? clamp(Math.abs(dy) / (viewportHeight * 0.5), 0, 1) : 0;
}

export function backdropOpacity(dy: number, viewportHeight: number) {
  'worklet';
  return 1 - (1 - BACKDROP_FLOOR) * dismissProgress(dy, viewportHeight);
}

export function shouldDismiss(dy: number, velocityY: number, viewportHeight: number) {
  'worklet';
  const isFlung = Math.abs(velocityY) > DISMISS_VELOCITY && Math.sign(velocityY) === Math.sign(dy);
  return isFlung || Math.abs(dy) > viewportHeight * DISMISS_RATIO;
}
