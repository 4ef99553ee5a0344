export interface EditorKeyboard {
  enabled: boolean;
  onUndo: () => void;
  onRedo: () => void;
  onDelete: () => void;
}

/** Only browsers have keyboard shortcuts. */
export function useEditorKeyboard(_keyboard: EditorKeyboard) {}
