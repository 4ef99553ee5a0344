import type { EditorTool } from '../catalogue';
import type { Point } from '../scene/geometry';
import {
  canRedo,
  canUndo,
  commitScene,
  createHistory,
  redoScene,
  undoScene,
  type EditHistory,
} from '../scene/history';
import {
  findMovable,
  removeLayer,
  type Crop,
  type EditorScene,
  type MovableLayer,
  type StickerLayer,
  type TextLayer,
} from '../scene/scene';

/** What is being typed in the sheet over the keyboard. */
type SheetEdit =
  | { kind: 'text'; id: string }
  | {
      kind: 'tag';
      id: string;
      /** The scene before the typing. */
      pre: EditorScene;
      /** The labelled point, where the dot stays. */
      anchor: Point;
      isNew: boolean;
    };

/** One finger painting a stroke or moving a layer. */
type Drag =
  | { mode: 'paint'; points: readonly number[] }
  | {
      mode: 'move';
      layer: MovableLayer;
      preScene: EditorScene;
      /** Where the finger came down, in the space of the layers. */
      startBase: Point;
    };

/** Two fingers scaling and turning the selected layer. */
interface Transform {
  layer: TextLayer | StickerLayer;
  preScene: EditorScene;
  scale: number;
  radians: number;
  /** Recognisers that have not ended yet. */
  running: number;
}

/** What one photo's editing consists of. Every operation gives a new state, or the one received. */
export interface StageState {
  history: EditHistory;
  tool: EditorTool | null;
  /** The only tool of this editor, which is never closed. */
  singleTool: EditorTool | null;
  selectedId: string | null;
  /** The history when the open tool was chosen. */
  toolEntry: EditHistory | null;
  /** The text being typed in the field of the text tool, and the scene before the typing. */
  composing: { id: string; pre: EditorScene } | null;
  sheet: SheetEdit | null;
  drag: Drag | null;
  transform: Transform | null;
  /** The scene before a finger began to move a text's slider. */
  sliding: EditorScene | null;
  /** What was selected when the finger came down, which decides what a tap does. */
  selectedAtTouch: string | null;
  /** The scene that the mouse wheel made last. */
  wheeled: EditorScene | null;
}

export function openStage(scene: EditorScene, singleTool: EditorTool | null): StageState {
  return {
    history: createHistory(scene),
    tool: singleTool,
    singleTool,
    selectedId: null,
    toolEntry: null,
    composing: null,
    sheet: null,
    drag: null,
    transform: null,
    sliding: null,
    selectedAtTouch: null,
    wheeled: null,
  };
}

/** Shows a scene that is not an undo step yet. */
export function setPresent(state: StageState, scene: EditorScene): StageState {
  return { ...state, history: { ...state.history, scene } };
}

export function commit(state: StageState, scene: EditorScene): StageState {
  return { ...state, history: commitScene(state.history, scene) };
}

/**
 * Makes one undo step of everything shown since `pre`. While a text is being typed it joins the
 * step of the typing instead.
 */
export function commitFrom(state: StageState, pre: EditorScene): StageState {
  if (state.composing) return state;
  const { scene } = state.history;
  return { ...state, history: commitScene({ ...state.history, scene: pre }, scene) };
}

/** Makes one undo step of the typing; an emptied text leaves the scene as it was before. */
export function endComposing(state: StageState): StageState {
  if (!state.composing) return state;
  const { id, pre } = state.composing;
  const { history } = state;
  const typed = findMovable(history.scene, id);
  if (typed?.kind !== 'text' || !typed.text.trim()) {
    // A finger that still holds the text would bring it back.
    const released = { ...state, drag: null, transform: null };
    return { ...setPresent(released, pre), composing: null, selectedId: null };
  }
  return {
    ...state,
    composing: null,
    history: commitScene({ ...history, scene: pre }, history.scene),
  };
}

export function endSliding(state: StageState): StageState {
  return state.sliding ? commitFrom({ ...state, sliding: null }, state.sliding) : state;
}

/** Ends whatever is being typed or moved, so that a step can be taken from what is shown. */
export function settle(state: StageState): StageState {
  const { drag, transform } = state;
  const pre = transform?.preScene ?? (drag?.mode === 'move' ? drag.preScene : null);
  const still = { ...endSliding(state), drag: null, transform: null };
  return endComposing(pre ? commitFrom(still, pre) : still);
}

export function select(state: StageState, id: string | null): StageState {
  const finished = state.composing && state.composing.id !== id ? endComposing(state) : state;
  return { ...finished, selectedId: id };
}

export function deleteSelected(state: StageState): StageState {
  if (!state.selectedId) return state;
  const finished = settle(state);
  const { selectedId, history } = finished;
  if (!findMovable(history.scene, selectedId)) return finished;
  return {
    ...commit(finished, removeLayer(history.scene, selectedId!)),
    selectedId: null,
  };
}

export function chooseTool(state: StageState, tool: EditorTool): StageState {
  const settled = settle(state);
  return { ...settled, tool, selectedId: null, toolEntry: settled.history };
}

const closeTool = (state: StageState): StageState => ({
  ...state,
  tool: state.singleTool,
  toolEntry: null,
  selectedId: null,
});

/** Drops everything done since the tool was chosen. */
export function cancelTool(state: StageState): StageState {
  return closeTool({
    ...state,
    composing: null,
    drag: null,
    transform: null,
    sliding: null,
    history: state.toolEntry ?? state.history,
  });
}

/** Keeps what was done; the crop is the frame's when the crop tool is open. */
export function confirmTool(state: StageState, crop: Crop | null): StageState {
  const finished = settle(state);
  return closeTool(crop ? commit(finished, { ...finished.history.scene, crop }) : finished);
}

/** Finishes the typing as a step of its own, so that nothing typed gets lost. */
export function undo(state: StageState): StageState {
  const finished = settle(state);
  return { ...finished, history: undoScene(finished.history), selectedId: null };
}

export function redo(state: StageState): StageState {
  const finished = settle(state);
  return { ...finished, history: redoScene(finished.history), selectedId: null };
}

export const mayUndo = (state: StageState) => canUndo(endComposing(state).history);

export const mayRedo = (state: StageState) => canRedo(endComposing(state).history);
