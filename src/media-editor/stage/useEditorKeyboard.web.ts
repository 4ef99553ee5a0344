import { useEffect, useEffectEvent } from 'react';

import type { EditorKeyboard } from './useEditorKeyboard';

const isTextField = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;

/** Undo and redo by their usual keys. Escape reaches the editor through its window. */
export function useEditorKeyboard({ enabled, onUndo, onRedo }: EditorKeyboard) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const isShortcut = (event.ctrlKey || event.metaKey) && event.key.toLowerCase() === 'z';
    // Text fields undo their own typing.
    if (!isShortcut || isTextField(event.target)) return;
    event.preventDefault();
    if (event.shiftKey) onRedo();
    else onUndo();
  });
  useEffect(() => {
    if (!enabled) return;
    const listen = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', listen);
    return () => window.removeEventListener('keydown', listen);
  }, [enabled]);
}
