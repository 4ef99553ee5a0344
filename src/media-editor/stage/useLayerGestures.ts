import { Gesture } from 'react-native-gesture-handler';

import type { Point } from '../scene/geometry';
import type { MovableLayer, StrokeLayer } from '../scene/scene';
import type { PaintView } from '../scene/stage-mapping';
import type { MeasureTagText } from '../scene/tags';
import {
  beginTransform,
  continueDrag,
  continueTransform,
  endDrag,
  endTransform,
  startMove,
  startPaint,
} from './layer-gestures';
import type { StageState } from './stage-state';
import type { Store } from './store';

const TAP_MS = 250;
const TAP_TRAVEL = 12;
/** Browsers would wait for twice as much before a layer follows. */
const MOVE_TRAVEL = 8;

interface LayerGestureOptions {
  store: Store<StageState>;
  /** What a finger does: paint strokes, or place texts, stickers and tags. */
  mode: 'paint' | 'place';
  enabled: boolean;
  busy: boolean;
  view: PaintView;
  measureTagText: MeasureTagText;
  pointToScene: (x: number, y: number) => Point;
  hitAt: (point: Point) => MovableLayer | null;
  makeStroke: (points: readonly number[]) => StrokeLayer;
  onTap: (x: number, y: number) => void;
}

/** Gestures on the layers; their handlers run on the script thread. */
export function useLayerGestures({
  store,
  mode,
  enabled,
  busy,
  view,
  measureTagText,
  pointToScene,
  hitAt,
  makeStroke,
  onTap,
}: LayerGestureOptions) {
  const isPainting = mode === 'paint';
  const finishDrag = (state: StageState) => endDrag(state, makeStroke, view.scale);

  const pan = Gesture.Pan()
    .withTestId('layer-pan')
    .runOnJS(true)
    .enabled(enabled)
    .maxPointers(1)
    .minDistance(isPainting ? 1 : MOVE_TRAVEL)
    .onBegin(({ x, y }) => {
      if (busy) return;
      const point = pointToScene(x, y);
      store.update((state) =>
        isPainting ? startPaint(state, point) : startMove(state, hitAt(point), point),
      );
    })
    .onUpdate(({ x, y }) => {
      if (busy) return;
      store.update((state) => continueDrag(state, pointToScene(x, y), view, measureTagText));
    })
    .onFinalize(() => store.update(finishDrag));

  if (isPainting) return pan;

  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .enabled(enabled)
    .onStart(() => {
      if (!busy) store.update((state) => beginTransform(finishDrag(state)));
    })
    .onUpdate(({ scale }) => {
      if (!busy) store.update((state) => continueTransform(state, { scale }));
    })
    .onEnd(() => store.update(endTransform));

  const rotation = Gesture.Rotation()
    .runOnJS(true)
    .enabled(enabled)
    .onStart(() => {
      if (!busy) store.update((state) => beginTransform(finishDrag(state)));
    })
    .onUpdate(({ rotation: radians }) => {
      if (!busy) store.update((state) => continueTransform(state, { radians }));
    })
    .onEnd(() => store.update(endTransform));

  const tap = Gesture.Tap()
    .runOnJS(true)
    .enabled(enabled)
    .maxDuration(TAP_MS)
    .maxDistance(TAP_TRAVEL)
    .onEnd(({ x, y }, isSuccessful) => {
      if (isSuccessful && !busy) onTap(x, y);
    });

  return Gesture.Simultaneous(pinch, rotation, Gesture.Exclusive(pan, tap));
}
