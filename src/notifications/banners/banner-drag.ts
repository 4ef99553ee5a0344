import { clamp } from '@/ui/clamp';

export const DRAG_NONE = 0;
export const DRAG_UP = 1;
export const DRAG_SIDEWAYS = 2;
export const DRAG_DOWN = 3;

export const DRAG_SLOP = 5;
const DISMISS_RATIO = 0.35;
export const DISMISS_X_RATIO = 0.3;
const DISMISS_VELOCITY = 700;
const RUBBER_BAND = 0.25;
const RUBBER_BAND_MAX = 24;
const DRAG_OPACITY_FLOOR = 0.4;
const MIN_EXIT_MS = 120;
const MAX_EXIT_MS = 260;

export function resolveDragAxis(translationX: number, translationY: number) {
  'worklet';
  const across = Math.abs(translationX);
  const along = Math.abs(translationY);
  if (across < DRAG_SLOP && along < DRAG_SLOP) return DRAG_NONE;
  if (along <= across) return DRAG_SIDEWAYS;
  return translationY < 0 ? DRAG_UP : DRAG_DOWN;
}

// Worklets don't capture what a default parameter names, so the defaults stand in the bodies.

/** How far a pull downwards moves the card: ever less, and never as far as `max`. */
export function rubberBand(translation: number, max?: number) {
  'worklet';
  const limit = max ?? RUBBER_BAND_MAX;
  if (translation <= 0 || limit <= 0) return 0;
  return limit * (1 - 1 / ((translation * RUBBER_BAND) / limit + 1));
}

function dragProgress(translation: number, extent: number) {
  'worklet';
  return extent <= 0 ? 0 : clamp(Math.abs(translation) / extent, 0, 1);
}

export function dragOpacity(translation: number, extent: number) {
  'worklet';
  return 1 - (1 - DRAG_OPACITY_FLOOR) * dragProgress(translation, extent);
}

/** Far enough, or fast enough in the drag's own direction. */
export function shouldDismissBanner(
  translation: number,
  velocity: number,
  extent: number,
  ratio?: number,
) {
  'worklet';
  const isFlung =
    Math.abs(velocity) > DISMISS_VELOCITY && Math.sign(velocity) === Math.sign(translation);
  return isFlung || Math.abs(translation) > extent * (ratio ?? DISMISS_RATIO);
}

/** Milliseconds in which the card keeps the finger's speed over the rest of its way. */
export function exitDuration(remaining: number, velocity: number) {
  'worklet';
  const speed = Math.abs(velocity);
  if (speed < 1) return MAX_EXIT_MS;
  return clamp((Math.abs(remaining) / speed) * 1000, MIN_EXIT_MS, MAX_EXIT_MS);
}
