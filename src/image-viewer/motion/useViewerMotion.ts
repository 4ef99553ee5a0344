import { useEffectEvent, useLayoutEffect } from 'react';
import { useSharedValue, withTiming, type SharedValue } from 'react-native-reanimated';

import { clamp } from '@/ui/clamp';
import { Easings, Motion } from '@/ui/tokens';

import {
  clampTranslation,
  focalZoomTranslation,
  MAX_SCALE,
  MIN_SCALE,
  pagerOffset,
  PAN_NONE,
  type Point,
  type Size,
} from './geometry';

export const SETTLE = { duration: Motion.base, easing: Easings.enter };
export const PAGE = { duration: Motion.base, easing: Easings.inOut };

type Zoom = Point & { scale: number };

export const AT_REST: Zoom = { scale: MIN_SCALE, x: 0, y: 0 };

/** What the gestures move, on the user-interface thread. */
export type ViewerValues = {
  /** The slide that carries the zoom. */
  activeIndex: SharedValue<number>;
  pagerX: SharedValue<number>;
  scale: SharedValue<number>;
  x: SharedValue<number>;
  y: SharedValue<number>;
  panMode: SharedValue<number>;
  /** The fitted size of the current image. */
  display: SharedValue<Size>;
};

export function readZoom({ scale, x, y }: ViewerValues): Zoom {
  'worklet';
  return { scale: scale.get(), x: x.get(), y: y.get() };
}

export function setZoom(values: ViewerValues, { scale, x, y }: Zoom) {
  'worklet';
  values.scale.set(scale);
  values.x.set(x);
  values.y.set(y);
}

export function settleZoom(values: ViewerValues, { scale, x, y }: Zoom) {
  'worklet';
  values.scale.set(withTiming(scale, SETTLE));
  values.x.set(withTiming(x, SETTLE));
  values.y.set(withTiming(y, SETTLE));
}

/** The zoom that keeps a point of the window in place, as far as the limits and edges allow. */
export function zoomAbout(values: ViewerValues, point: Point, wanted: number, viewport: Size) {
  'worklet';
  const scale = clamp(wanted, MIN_SCALE, MAX_SCALE);
  const focal = { x: point.x - viewport.width / 2, y: point.y - viewport.height / 2 };
  const free = focalZoomTranslation(focal, readZoom(values), scale);
  const { x, y } = clampTranslation(free, values.display.get(), viewport, scale);
  return { scale, x, y };
}

type MotionOptions = {
  /** Another number starts over at `startIndex`. */
  opening: number;
  startIndex: number;
  viewport: Size;
  display: Size;
};

/** Keeps the values in step with the list and the window, and moves them for keys and the mouse. */
export function useViewerMotion({ opening, startIndex, viewport, display }: MotionOptions) {
  const { width, height } = viewport;
  const values: ViewerValues = {
    activeIndex: useSharedValue(startIndex),
    pagerX: useSharedValue(pagerOffset(startIndex, width)),
    scale: useSharedValue(MIN_SCALE),
    x: useSharedValue(0),
    y: useSharedValue(0),
    panMode: useSharedValue(PAN_NONE),
    display: useSharedValue(display),
  };
  const centre = { x: width / 2, y: height / 2 };

  const fitImage = useEffectEvent(() => values.display.set(display));
  useLayoutEffect(() => fitImage(), [display.width, display.height]);

  const fitWindow = useEffectEvent(() => {
    values.pagerX.set(pagerOffset(values.activeIndex.get(), width));
    const zoom = readZoom(values);
    if (zoom.scale <= MIN_SCALE) return;
    const scale = Math.min(zoom.scale, MAX_SCALE);
    setZoom(values, { scale, ...clampTranslation(zoom, display, viewport, scale) });
  });
  useLayoutEffect(() => fitWindow(), [width, height]);

  const startOver = useEffectEvent(() => {
    values.activeIndex.set(startIndex);
    values.pagerX.set(pagerOffset(startIndex, width));
    values.panMode.set(PAN_NONE);
    setZoom(values, AT_REST);
  });
  useLayoutEffect(() => startOver(), [opening]);

  function zoomed(point: Point, factor: number) {
    values.panMode.set(PAN_NONE);
    const wanted = values.scale.get() * factor;
    // A hair above rest would turn the next drag into moving an image that can't move.
    const isAtRest = factor < 1 && wanted < MIN_SCALE + 0.01;
    return isAtRest ? AT_REST : zoomAbout(values, point, wanted, viewport);
  }

  return {
    values,
    turnTo(index: number) {
      values.activeIndex.set(index);
      values.pagerX.set(withTiming(pagerOffset(index, width), PAGE));
      settleZoom(values, AT_REST);
    },
    zoomAt: (point: Point, factor: number) => setZoom(values, zoomed(point, factor)),
    zoomBy: (factor: number) => settleZoom(values, zoomed(centre, factor)),
    resetZoom: () => settleZoom(values, AT_REST),
  };
}
