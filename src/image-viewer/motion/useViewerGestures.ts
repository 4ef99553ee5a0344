import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { clamp } from '@/ui/clamp';

import {
  clampTranslation,
  DOUBLE_TAP_SCALE,
  MAX_SCALE,
  MIN_SCALE,
  pagerOffset,
  PAN_NONE,
  pinchOrigin,
  pinchTranslation,
  rubberBandScale,
} from './geometry';
import { AT_REST, PAGE, readZoom, settleZoom, setZoom, zoomAbout } from './useViewerMotion';
import { useViewerPan, type GestureOptions } from './useViewerPan';

const TAP_MS = 250;
const BETWEEN_TAPS_MS = 180;

/** Pinch, drag, double tap and tap; every frame of them is worked out on the user-interface thread. */
export function useViewerGestures(options: GestureOptions) {
  const { values, viewport, onClose } = options;
  const { width, height } = viewport;
  const savedScale = useSharedValue(MIN_SCALE);
  const origin = useSharedValue({ x: 0, y: 0 });
  const pan = useViewerPan(options);

  const pinch = Gesture.Pinch()
    .withTestId('viewer-pinch')
    .onStart(({ focalX, focalY }) => {
      'worklet';
      const zoom = readZoom(values);
      values.panMode.set(PAN_NONE);
      // The first finger may have begun to turn the page.
      values.pagerX.set(withTiming(pagerOffset(values.activeIndex.get(), width), PAGE));
      savedScale.set(zoom.scale);
      origin.set(pinchOrigin({ x: focalX - width / 2, y: focalY - height / 2 }, zoom, zoom.scale));
    })
    .onUpdate(({ focalX, focalY, scale: factor, numberOfPointers }) => {
      'worklet';
      // When one finger lifts first, the focal point jumps to the other.
      if (numberOfPointers === 1) return;
      const scale = rubberBandScale(savedScale.get() * factor);
      const focal = { x: focalX - width / 2, y: focalY - height / 2 };
      const { x, y } = pinchTranslation(focal, origin.get(), scale);
      setZoom(values, { scale, x, y });
    })
    .onEnd(() => {
      'worklet';
      const zoom = readZoom(values);
      const scale = clamp(zoom.scale, MIN_SCALE, MAX_SCALE);
      const { x, y } = clampTranslation(zoom, values.display.get(), viewport, scale);
      settleZoom(values, { scale, x, y });
    });

  const doubleTap = Gesture.Tap()
    .withTestId('viewer-double-tap')
    .numberOfTaps(2)
    .maxDelay(BETWEEN_TAPS_MS)
    .maxDuration(TAP_MS)
    .maxDistance(24)
    .onEnd(({ x, y }, isRecognised) => {
      'worklet';
      if (!isRecognised) return;
      values.panMode.set(PAN_NONE);
      const isZoomed = values.scale.get() > MIN_SCALE + 0.01;
      settleZoom(
        values,
        isZoomed ? AT_REST : zoomAbout(values, { x, y }, DOUBLE_TAP_SCALE, viewport),
      );
    });

  const tap = Gesture.Tap()
    .withTestId('viewer-tap')
    .maxDuration(TAP_MS)
    .maxDistance(12)
    .onEnd((_, isRecognised) => {
      'worklet';
      if (isRecognised) scheduleOnRN(onClose);
    });

  return Gesture.Simultaneous(pinch, pan, Gesture.Exclusive(doubleTap, tap));
}
