import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { HANDLE_HIT } from '../chrome/EditorCropOverlay';
import {
  clampCenter,
  frameBounds,
  handlePoint,
  nearestHandle,
  pinchPan,
  resizeFrame,
  zoomAroundPoint,
  zoomRange,
  type CropHandle,
  type CropView,
} from '../crop-geometry';
import type { Point, Rect } from '../scene/geometry';
import type { CropTool } from './useCropTool';

interface CropDrag {
  /** None while the photo itself is dragged. */
  handle: CropHandle | null;
  startFrame: Rect;
  startView: CropView;
  bounds: Rect;
  startPoint: Point;
  /** From the touch to the handle's point. */
  grab: Point;
  isCounted: boolean;
}

interface CropGestureOptions {
  tool: CropTool;
  enabled: boolean;
  busy: boolean;
  /** Left and top margin of the drawing area in the touched view. */
  inset: number;
}

/** One finger moves a handle or the photo, two zoom; all of it on the UI thread. */
export function useCropGestures({ tool, enabled, busy, inset }: CropGestureOptions) {
  const { cropFrame, cropView, cropActive, handles, limits, commitCropGesture, setIsGesturing } =
    tool;
  const cropDrag = useSharedValue<CropDrag | null>(null);
  const cropPinchStart = useSharedValue<{ view: CropView; focal: Point } | null>(null);

  function raise() {
    'worklet';
    cropActive.set(cropActive.get() + 1);
    scheduleOnRN(setIsGesturing, true);
  }

  function lower() {
    'worklet';
    const running = cropActive.get();
    cropActive.set(Math.max(0, running - 1));
    if (running === 1) scheduleOnRN(commitCropGesture, cropFrame.get(), cropView.get());
  }

  const pan = Gesture.Pan()
    .enabled(enabled)
    .maxPointers(1)
    .minDistance(1)
    .onBegin((event) => {
      cropDrag.set(null);
      if (busy) return;
      const touch = { x: event.x - inset, y: event.y - inset };
      const startFrame = cropFrame.get();
      const startView = cropView.get();
      const handle = nearestHandle(touch, startFrame, handles, HANDLE_HIT);
      const anchor = handle ? handlePoint(startFrame, handle) : touch;
      cropDrag.set({
        handle,
        startFrame,
        startView,
        bounds: frameBounds(startView),
        startPoint: touch,
        grab: { x: anchor.x - touch.x, y: anchor.y - touch.y },
        isCounted: false,
      });
    })
    .onStart(() => {
      const started = cropDrag.get();
      if (!started) return;
      cropDrag.set({ ...started, isCounted: true });
      raise();
    })
    .onUpdate((event) => {
      const started = cropDrag.get();
      if (!started || busy || cropActive.get() === 0) return;
      const { handle, startFrame, startView, bounds, startPoint, grab } = started;
      const x = event.x - inset;
      const y = event.y - inset;
      if (handle) {
        const point = { x: x + grab.x, y: y + grab.y };
        cropFrame.set(resizeFrame(startFrame, handle, point, bounds, limits));
        return;
      }
      const center = {
        x: startView.center.x + x - startPoint.x,
        y: startView.center.y + y - startPoint.y,
      };
      const next = { ...startView, center };
      cropView.set({ ...next, center: clampCenter(next, startFrame) });
    })
    .onFinalize(() => {
      const ended = cropDrag.get();
      cropDrag.set(null);
      if (ended?.isCounted) lower();
    });

  const pinch = Gesture.Pinch()
    .enabled(enabled)
    .onStart((event) => {
      if (busy) return;
      const focal = { x: event.focalX - inset, y: event.focalY - inset };
      cropPinchStart.set({ view: cropView.get(), focal });
      raise();
    })
    .onUpdate((event) => {
      const started = cropPinchStart.get();
      if (!started || busy || cropActive.get() === 0) return;
      // When one finger lifts, the middle between the fingers leaps to the other.
      if (event.numberOfPointers === 1) return;
      const { view, focal } = started;
      const frame = cropFrame.get();
      const fingers = { x: event.focalX - inset, y: event.focalY - inset };
      const { min, max } = zoomRange(view, frame);
      const zoom = Math.min(max, Math.max(min, view.zoom * event.scale));
      const from = { ...view, center: pinchPan(view.center, focal, fingers) };
      const next = { ...from, zoom, center: zoomAroundPoint(from, zoom, fingers) };
      cropView.set({ ...next, center: clampCenter(next, frame) });
    })
    .onEnd(() => {
      if (!cropPinchStart.get()) return;
      cropPinchStart.set(null);
      lower();
    });

  return Gesture.Simultaneous(pinch, pan);
}
