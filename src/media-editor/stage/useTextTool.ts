import { useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';

import { TEXT_SWATCHES } from '../catalogue';
import { textStyleOf } from '../drawing/text';
import {
  applyTextStyle,
  beginComposing,
  composeText,
  selectedText,
  slideTextStyle,
  type TextLook,
} from './composing';
import { newText } from './new-layers';
import { endComposing, endSliding } from './stage-state';
import type { TextTab } from './TextPanel';
import type { EditorSession } from './useEditorSession';

/** Typing and styling texts in the text tool. */
export function useTextTool({ state, store }: EditorSession) {
  const field = useRef<TextInput>(null);
  const [tab, setTab] = useState<TextTab>('style');
  const [nextLook, setNextLook] = useState<TextLook>({
    color: TEXT_SWATCHES[0],
    style: 'plain',
    pill: false,
    opacity: 1,
  });

  const selected = selectedText(state);
  const shown = selected ?? nextLook;
  const isComposing = state.composing !== null;

  // Undo, the delete button and a touch on another layer end the typing while the keyboard is up.
  useEffect(() => {
    if (!isComposing) field.current?.blur();
  }, [isComposing]);

  return {
    field,
    tab,
    setTab,
    text: selected?.text ?? '',
    look: {
      color: shown.color,
      style: selected ? textStyleOf(selected) : (nextLook.style ?? 'plain'),
      opacity: shown.opacity ?? 1,
    },

    changeLook(look: Partial<TextLook>) {
      setNextLook({ ...nextLook, ...look });
      store.update((current) => applyTextStyle(current, look));
    },

    slideLook(look: Partial<TextLook>) {
      setNextLook({ ...nextLook, ...look });
      store.update((current) => slideTextStyle(current, look));
    },

    endSlide: () => store.update(endSliding),

    focus: () => field.current?.focus(),

    begin() {
      store.update((current) =>
        beginComposing(current, () => newText(current.history.scene, nextLook)),
      );
    },

    type: (text: string) => store.update((current) => composeText(current, text)),

    /** Also takes the keyboard away. */
    commitComposing: () => store.update(endComposing),
  };
}

export type TextTool = ReturnType<typeof useTextTool>;
