import {
  addLayer,
  findMovable,
  updateLayer,
  type EditorScene,
  type TextLayer,
} from '../scene/scene';
import { commit, setPresent, type StageState } from './stage-state';

export type TextLook = Pick<TextLayer, 'color' | 'style' | 'pill' | 'opacity'>;

function changeText(scene: EditorScene, id: string, change: Partial<TextLayer>) {
  return updateLayer(scene, id, (layer) =>
    layer.kind === 'text' ? { ...layer, ...change } : layer,
  );
}

export function selectedText({ history, selectedId }: StageState): TextLayer | null {
  const layer = findMovable(history.scene, selectedId);
  return layer?.kind === 'text' ? layer : null;
}

/** Starts typing in the selected text, or in a new one. */
export function beginComposing(state: StageState, makeText: () => TextLayer): StageState {
  if (state.composing) return state;
  const pre = state.history.scene;
  const selected = selectedText(state);
  if (selected) return { ...state, composing: { id: selected.id, pre } };
  const text = makeText();
  return {
    ...setPresent(state, addLayer(pre, text)),
    selectedId: text.id,
    composing: { id: text.id, pre },
  };
}

export function composeText(state: StageState, text: string): StageState {
  if (!state.composing) return state;
  return setPresent(state, changeText(state.history.scene, state.composing.id, { text }));
}

/** Styles the text being typed or selected; without one, only the next text will look so. */
export function applyTextStyle(state: StageState, look: Partial<TextLook>): StageState {
  const { scene } = state.history;
  if (state.composing) return setPresent(state, changeText(scene, state.composing.id, look));
  const selected = selectedText(state);
  const keys = Object.keys(look) as (keyof TextLook)[];
  if (!selected || keys.every((key) => selected[key] === look[key])) return state;
  return commit(state, changeText(scene, selected.id, look));
}

/** Shows a style while a finger is still on its slider; `endSliding` makes one step of it all. */
export function slideTextStyle(state: StageState, look: Partial<TextLook>): StageState {
  const styled = applyTextStyle(state, look);
  if (styled === state || state.composing) return styled;
  const sliding = state.sliding ?? state.history.scene;
  return { ...setPresent(state, styled.history.scene), sliding };
}

/** Gives a text what was typed in the sheet. */
export function retypeText(state: StageState, id: string, text: string): StageState {
  return commit(state, changeText(state.history.scene, id, { text }));
}
