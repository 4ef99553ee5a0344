import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue, withDecay, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { clamp } from '@/ui/clamp';
import { useReduceMotion } from '@/ui/device';
import { Easings, Motion } from '@/ui/tokens';

import {
  canHandOff,
  dismissProgress,
  MIN_SCALE,
  nextPageIndex,
  pagerBounds,
  pagerOffset,
  PAN_DISMISS,
  PAN_IMAGE,
  PAN_NONE,
  PAN_PAGE,
  PAN_SLOP,
  panSpill,
  resolvePanMode,
  shouldDismiss,
  translateBounds,
  withRubberBand,
  type Size,
} from './geometry';
import { AT_REST, PAGE, SETTLE, settleZoom, setZoom, type ViewerValues } from './useViewerMotion';

const DISMISS = { duration: Motion.quick, easing: Easings.exit };
const DISMISS_SIDEWAYS = 0.35;
const DISMISS_SHRINK = 0.15;

export type GestureOptions = {
  values: ViewerValues;
  viewport: Size;
  count: number;
  commitIndex: (index: number) => void;
  onClose: () => void;
};

function glide(from: number, velocity: number, bound: number) {
  'worklet';
  // A glide needs room between its limits, and would leave an image that lies outside them there.
  if (bound === 0 || Math.abs(from) > bound) return withTiming(clamp(from, -bound, bound), SETTLE);
  return withDecay({ velocity, clamp: [-bound, bound], rubberBandEffect: true });
}

/** One finger: it moves a zoomed image, turns the page, or pulls the image away. */
export function useViewerPan({ values, viewport, count, commitIndex, onClose }: GestureOptions) {
  const { activeIndex, pagerX, scale, x, y, panMode, display } = values;
  const { width, height } = viewport;
  const reduceMotion = useReduceMotion();
  const saved = useSharedValue({ x: 0, y: 0, pagerX: 0 });
  const lastPagerX = pagerBounds(count, width).min;

  function moveImage(dx: number, dy: number) {
    'worklet';
    const from = saved.get();
    const bounds = translateBounds(display.get(), viewport, scale.get());
    const { value, spill } = panSpill(from.x + dx, bounds.x);
    x.set(value);
    y.set(withRubberBand(from.y + dy, -bounds.y, bounds.y, height));
    const target = from.pagerX + spill;
    const isFree = canHandOff(spill, activeIndex.get(), count);
    pagerX.set(isFree ? target : withRubberBand(target, lastPagerX, 0, width));
  }

  /** Tells whether another page is now shown. */
  function settlePage(velocityX: number) {
    'worklet';
    const currentIndex = activeIndex.get();
    const release = { pagerX: pagerX.get(), velocityX, viewportWidth: width, currentIndex, count };
    const next = nextPageIndex(release);
    pagerX.set(withTiming(pagerOffset(next, width), PAGE));
    if (next === currentIndex) return false;
    activeIndex.set(next);
    setZoom(values, AT_REST);
    scheduleOnRN(commitIndex, next);
    return true;
  }

  function releaseImage(velocityX: number, velocityY: number) {
    'worklet';
    const isHandedOff = pagerX.get() !== pagerOffset(activeIndex.get(), width);
    if (isHandedOff && settlePage(velocityX)) return;
    const bounds = translateBounds(display.get(), viewport, scale.get());
    if (reduceMotion) {
      x.set(clamp(x.get(), -bounds.x, bounds.x));
      y.set(clamp(y.get(), -bounds.y, bounds.y));
      return;
    }
    if (!isHandedOff) x.set(glide(x.get(), velocityX, bounds.x));
    y.set(glide(y.get(), velocityY, bounds.y));
  }

  function dismiss(dy: number) {
    'worklet';
    y.set(
      withTiming(dy < 0 ? -height : height, DISMISS, (isFinished) => {
        if (isFinished) scheduleOnRN(onClose);
      }),
    );
  }

  return Gesture.Pan()
    .withTestId('viewer-pan')
    .maxPointers(1)
    .minDistance(PAN_SLOP)
    .onStart(() => {
      'worklet';
      saved.set({ x: x.get(), y: y.get(), pagerX: pagerX.get() });
      panMode.set(PAN_NONE);
    })
    .onUpdate(({ translationX: dx, translationY: dy }) => {
      'worklet';
      if (panMode.get() === PAN_NONE) {
        if (Math.abs(dx) < PAN_SLOP && Math.abs(dy) < PAN_SLOP) return;
        panMode.set(resolvePanMode(dx, dy, scale.get(), count));
      }
      if (panMode.get() === PAN_IMAGE) moveImage(dx, dy);
      else if (panMode.get() === PAN_PAGE) {
        pagerX.set(withRubberBand(saved.get().pagerX + dx, lastPagerX, 0, width));
      } else {
        const shrunk = MIN_SCALE - DISMISS_SHRINK * dismissProgress(dy, height);
        setZoom(values, { scale: shrunk, x: DISMISS_SIDEWAYS * dx, y: dy });
      }
    })
    .onEnd(({ translationY, velocityX, velocityY }, isReleased) => {
      'worklet';
      // A second finger or the system ends a drag as well, and means nothing by its speed.
      const speed = isReleased ? 1 : 0;
      const mode = panMode.get();
      if (mode === PAN_PAGE) settlePage(speed * velocityX);
      else if (mode === PAN_IMAGE) releaseImage(speed * velocityX, speed * velocityY);
      else if (mode === PAN_DISMISS) {
        if (isReleased && shouldDismiss(translationY, velocityY, height)) dismiss(translationY);
        else settleZoom(values, AT_REST);
      }
    });
}
