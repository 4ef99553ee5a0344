import { createScene, type EditorScene } from './scene';

export interface EditHistory {
  scene: EditorScene;
  /** Earlier scenes, oldest first. */
  past: readonly EditorScene[];
  /** Undone scenes, the next one to redo last. */
  future: readonly EditorScene[];
}

export const HISTORY_LIMIT = 24;

export const createHistory = (scene: EditorScene): EditHistory => ({ scene, past: [], future: [] });

const remember = (past: readonly EditorScene[], scene: EditorScene) =>
  [...past, scene].slice(-HISTORY_LIMIT);

export function commitScene(history: EditHistory, scene: EditorScene): EditHistory {
  if (scene === history.scene) return history;
  return { scene, past: remember(history.past, history.scene), future: [] };
}

export const canUndo = (history: EditHistory) => history.past.length > 0;

export const canRedo = (history: EditHistory) => history.future.length > 0;

export function undoScene(history: EditHistory): EditHistory {
  const scene = history.past.at(-1);
  if (!scene) return history;
  return {
    scene,
    past: history.past.slice(0, -1),
    future: [...history.future, history.scene],
  };
}

export function redoScene(history: EditHistory): EditHistory {
  const scene = history.future.at(-1);
  if (!scene) return history;
  return {
    scene,
    past: remember(history.past, history.scene),
    future: history.future.slice(0, -1),
  };
}

/** Back to the untouched photo, as a step that can be undone. */
export function resetHistory(history: EditHistory): EditHistory {
  return commitScene(history, createScene(history.scene.source));
}
