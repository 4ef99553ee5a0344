import { useEffect, useEffectEvent } from 'react';

import { useIsScreenShown } from '@/ui/useIsScreenShown';

import type { EditorKeyboard } from './useEditorKeyboard';

const isTextField = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;

/** Undo, redo and delete by their usual keys. Escape reaches the editor through its window. */
export function useEditorKeyboard({ enabled, onUndo, onRedo, onDelete }: EditorKeyboard) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    // Text fields undo and delete their own typing.
    if (isTextField(event.target)) return;
    if (event.key === 'Delete' || event.key === 'Backspace') return onDelete();
    if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 'z') return;
    event.preventDefault();
    if (event.shiftKey) onRedo();
    else onUndo();
  });
  const isListening = useIsScreenShown() && enabled;
  useEffect(() => {
    if (!isListening) return;
    const listen = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', listen);
    return () => window.removeEventListener('keydown', listen);
  }, [isListening]);
}
