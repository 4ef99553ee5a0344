import { useEffect, useState } from 'react';
import { useSharedValue } from 'react-native-reanimated';

import { ratioAspect, type RatioId } from '../catalogue';
import { ALL_HANDLES, CORNER_HANDLES } from '../chrome/EditorCropOverlay';
import {
  clampCenter,
  fitAspectRect,
  handlePoint,
  rectToImageCrop,
  resizeFrame,
  zoomAroundPoint,
  zoomRange,
  type CropHandle,
  type CropView,
} from '../crop-geometry';
import type { Point, Rect, Size } from '../scene/geometry';
import { cropState, isEmpty, NO_OVERRIDES, rescaled } from './crop-state';

/** How far, in stage points, an arrow key moves a handle. */
const KEY_STEP = 8;

const KEY_STEPS: Record<string, [number, number]> = {
  ArrowLeft: [-KEY_STEP, 0],
  ArrowRight: [KEY_STEP, 0],
  ArrowUp: [0, -KEY_STEP],
};

const NO_FRAME: Rect = { x: 0, y: 0, width: 0, height: 0 };

interface CropToolOptions {
  base: Size;
  stage: Size;
  circular: boolean;
  aspectRatio?: number;
  busy: boolean;
}

/** The photo under the crop frame: its own view state, live on the UI thread during gestures. */
export function useCropTool({ base, stage, circular, aspectRatio, busy }: CropToolOptions) {
  const initialRatio: RatioId = circular || aspectRatio ? 'square' : 'free';
  const [ratio, setRatio] = useState<RatioId>(initialRatio);
  const [overrides, setOverrides] = useState(NO_OVERRIDES);
  const [isGesturing, setIsGesturing] = useState(false);
  const [previousStage, setPreviousStage] = useState(stage);
  const aspect = circular ? 1 : (aspectRatio ?? ratioAspect(ratio, base));
  const isMoved = Object.values(overrides).some((override) => override !== null);

  const isResized = stage.width !== previousStage.width || stage.height !== previousStage.height;
  if (isResized && !isEmpty(stage)) {
    setPreviousStage(stage);
    const before = cropState(base, previousStage, aspect, overrides);
    if (isMoved && before.frame) setOverrides(rescaled(before.frame, before.view, stage));
  }

  const { limits, view, bounds, frame, band } = cropState(base, stage, aspect, overrides);

  const cropFrame = useSharedValue(frame ?? NO_FRAME);
  const cropView = useSharedValue(view);
  /** Crop gestures in progress; while there are any, the live values are theirs. */
  const cropActive = useSharedValue(0);

  useEffect(() => {
    if (cropActive.get() > 0) return;
    if (frame && frame.width > 0 && frame.height > 0) cropFrame.set(frame);
    cropView.set(view);
  }, [frame, view, cropActive, cropFrame, cropView]);

  /** Also ends the gestures, which never report their end when the tool closes under them. */
  function reset() {
    cropActive.set(0);
    setIsGesturing(false);
    // A new record, so that the live values are written again even if none was handed back.
    setOverrides({ ...NO_OVERRIDES });
  }

  return {
    ratio,
    frame,
    limits,
    handles: circular ? CORNER_HANDLES : ALL_HANDLES,
    cropFrame,
    cropView,
    cropActive,
    /** The frame in base px; null while there is none. */
    crop: frame && rectToImageCrop(frame, view),
    isMoved,
    isGesturing,
    setIsGesturing,
    reset,

    resetRatio() {
      setRatio(initialRatio);
      reset();
    },

    commitCropGesture(nextFrame: Rect, { center, zoom }: CropView) {
      setIsGesturing(false);
      setOverrides({ frame: nextFrame, center, zoom });
    },

    chooseRatio(id: RatioId) {
      if (busy) return;
      setRatio(id);
      const nextAspect = ratioAspect(id, base);
      if (!frame) return;
      // Also a frame that nobody has moved keeps its shape when it is set free.
      if (nextAspect === undefined) return setOverrides({ ...overrides, frame, zoom: view.zoom });
      const center = { x: frame.x + frame.width / 2, y: frame.y + frame.height / 2 };
      const nextFrame = fitAspectRect(bounds, nextAspect, center);
      const { min, max } = zoomRange(view, nextFrame);
      const zoom = Math.min(max, Math.max(min, view.zoom));
      setOverrides({ ...overrides, frame: nextFrame, zoom });
    },

    zoomAt(point: Point, factor: number) {
      if (busy || !frame) return;
      const zoom = Math.min(band.max, Math.max(band.min, view.zoom * factor));
      const center = clampCenter(
        { ...view, zoom, center: zoomAroundPoint(view, zoom, point) },
        frame,
      );
      setOverrides({ ...overrides, center, zoom });
    },

    moveHandle(handle: CropHandle, key: string) {
      if (busy || !frame) return;
      const [dx, dy] = KEY_STEPS[key] ?? [0, KEY_STEP];
      const from = handlePoint(frame, handle);
      const to = { x: from.x + dx, y: from.y + dy };
      setOverrides({ ...overrides, frame: resizeFrame(frame, handle, to, bounds, limits) });
    },
  };
}

export type CropTool = ReturnType<typeof useCropTool>;
