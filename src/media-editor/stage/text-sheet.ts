import type { Point } from '../scene/geometry';
import { addLayer, findMovable, updateLayer, type TagLayer } from '../scene/scene';
import { anchorTag, tagAnchorPoint, type MeasureTagText } from '../scene/tags';
import { retypeText } from './composing';
import { commitFrom, setPresent, type StageState } from './stage-state';

export function openTextSheet(state: StageState, id: string): StageState {
  return { ...state, selectedId: id, sheet: { kind: 'text', id } };
}

/** Adds an empty tag and opens the sheet for its text. */
export function openTagSheet(
  state: StageState,
  tag: TagLayer,
  point: Point | null,
  measure: MeasureTagText,
): StageState {
  const pre = state.history.scene;
  const placed = point ? anchorTag(pre, tag, point, measure) : tag;
  const anchor = tagAnchorPoint(placed, measure);
  return {
    ...setPresent(state, addLayer(pre, placed)),
    selectedId: placed.id,
    sheet: { kind: 'tag', id: placed.id, pre, anchor, isNew: true },
  };
}

export function openTagRetype(
  state: StageState,
  tag: TagLayer,
  measure: MeasureTagText,
): StageState {
  return {
    ...state,
    selectedId: tag.id,
    sheet: {
      kind: 'tag',
      id: tag.id,
      pre: state.history.scene,
      anchor: tagAnchorPoint(tag, measure),
      isNew: false,
    },
  };
}

/** Lets a tag's plate grow with what is typed, its dot staying where it is. */
export function sheetChanged(state: StageState, text: string, measure: MeasureTagText): StageState {
  const { sheet } = state;
  if (sheet?.kind !== 'tag') return state;
  const { scene } = state.history;
  return setPresent(
    state,
    updateLayer(scene, sheet.id, (layer) =>
      layer.kind === 'tag' ? anchorTag(scene, { ...layer, text }, sheet.anchor, measure) : layer,
    ),
  );
}

export function submitText(state: StageState, text: string): StageState {
  const { sheet } = state;
  const closed = { ...state, sheet: null };
  if (!sheet) return state;
  if (sheet.kind === 'text') return retypeText(closed, sheet.id, text);
  const committed = commitFrom(closed, sheet.pre);
  return sheet.isNew ? { ...committed, selectedId: null } : committed;
}

export function closeSheet(state: StageState): StageState {
  const { sheet } = state;
  const closed = { ...state, sheet: null };
  if (sheet?.kind !== 'tag') return closed;
  return { ...setPresent(closed, sheet.pre), selectedId: sheet.isNew ? null : state.selectedId };
}

export function sheetText({ history, sheet }: StageState) {
  const layer = findMovable(history.scene, sheet?.id ?? null);
  return layer && layer.kind !== 'sticker' ? layer.text : '';
}
