import { normalizeAngle, type Point } from '../scene/geometry';
import {
  addLayer,
  findMovable,
  updateLayer,
  type EditorScene,
  type MovableLayer,
  type StrokeLayer,
} from '../scene/scene';
import { appendStrokePoint, type PaintView } from '../scene/stage-mapping';
import { anchorTag, tagAnchorPoint, type MeasureTagText } from '../scene/tags';
import { commit, commitFrom, select, setPresent, type StageState } from './stage-state';

/** A layer dragged less than this, in stage points, goes back to where it was. */
const MIN_MOVE_STAGE_PX = 4;
const MIN_LAYER_SIZE = 8;

export function startPaint(state: StageState, point: Point): StageState {
  return { ...state, drag: { mode: 'paint', points: [point.x, point.y] } };
}

/** Selects what lies under the finger, to be moved with it. */
export function startMove(
  state: StageState,
  hit: MovableLayer | null,
  startBase: Point,
): StageState {
  const touched = { ...state, selectedAtTouch: state.selectedId, drag: null };
  if (!hit) return touched;
  const selected = select(touched, hit.id);
  const preScene = selected.history.scene;
  return { ...selected, drag: { mode: 'move', layer: hit, preScene, startBase } };
}

export function continueDrag(
  state: StageState,
  point: Point,
  view: PaintView,
  measure: MeasureTagText,
): StageState {
  const { drag } = state;
  if (!drag) return state;
  if (drag.mode === 'paint') {
    const points = appendStrokePoint(drag.points, point, view);
    return points === drag.points ? state : { ...state, drag: { mode: 'paint', points } };
  }
  const { layer: start, preScene, startBase } = drag;
  const dx = point.x - startBase.x;
  const dy = point.y - startBase.y;
  return setPresent(
    state,
    updateLayer(preScene, start.id, (layer) => {
      if (layer.kind === 'stroke') return layer;
      if (layer.kind !== 'tag') return { ...layer, x: start.x + dx, y: start.y + dy };
      const anchor = tagAnchorPoint(layer, measure);
      return anchorTag(preScene, layer, { x: anchor.x + dx, y: anchor.y + dy }, measure);
    }),
  );
}

/** Commits the stroke, or the move when it was one. */
export function endDrag(
  state: StageState,
  makeStroke: (points: readonly number[]) => StrokeLayer,
  paintScale: number,
): StageState {
  const { drag, history } = state;
  if (!drag) return state;
  const ended = { ...state, drag: null };
  if (drag.mode === 'paint') {
    return commit(ended, addLayer(history.scene, makeStroke(drag.points)));
  }
  const moved = findMovable(history.scene, drag.layer.id);
  const travel = moved
    ? Math.hypot(moved.x - drag.layer.x, moved.y - drag.layer.y) * paintScale
    : 0;
  return travel < MIN_MOVE_STAGE_PX
    ? setPresent(ended, drag.preScene)
    : commitFrom(ended, drag.preScene);
}

function renderTransform(scene: EditorScene, layer: MovableLayer, scale: number, radians: number) {
  return updateLayer(scene, layer.id, () => ({
    ...layer,
    size: Math.max(MIN_LAYER_SIZE, layer.size * scale),
    rotation: normalizeAngle(layer.rotation + radians),
  }));
}

/** Called by each of the two recognisers as it starts. */
export function beginTransform(state: StageState): StageState {
  if (state.transform) {
    return { ...state, transform: { ...state.transform, running: state.transform.running + 1 } };
  }
  const layer = findMovable(state.history.scene, state.selectedId);
  if (!layer || layer.kind === 'tag') return state;
  const preScene = state.history.scene;
  return { ...state, transform: { layer, preScene, scale: 1, radians: 0, running: 1 } };
}

export function continueTransform(
  state: StageState,
  change: { scale: number } | { radians: number },
): StageState {
  if (!state.transform) return state;
  const transform = { ...state.transform, ...change };
  const { layer, preScene, scale, radians } = transform;
  return { ...setPresent(state, renderTransform(preScene, layer, scale, radians)), transform };
}

/** Commits when the last of the two recognisers ends, whichever ran. */
export function endTransform(state: StageState): StageState {
  const { transform } = state;
  if (!transform) return state;
  if (transform.running > 1) {
    return { ...state, transform: { ...transform, running: transform.running - 1 } };
  }
  return commitFrom({ ...state, transform: null }, transform.preScene);
}

/** What two fingers do, by a notch of the mouse wheel. Notches in a row are one undo step. */
export function turnWheel(state: StageState, scale: number, radians: number): StageState {
  const { scene, future } = state.history;
  const layer = findMovable(scene, state.selectedId);
  if (!layer || layer.kind === 'tag' || state.drag || state.transform) return state;
  // A wheel has no end, as the reach of two fingers has.
  const { width, height } = scene.source;
  const room = Math.max(1, (2 * Math.max(width, height)) / layer.size);
  const wheeled = renderTransform(scene, layer, Math.min(scale, room), radians);
  const isSameStep = state.composing || (scene === state.wheeled && future.length === 0);
  return { ...(isSameStep ? setPresent : commit)(state, wheeled), wheeled };
}
