import { useEffect, useRef, useState } from 'react';
import { TextInput, type TextInputProps, type TextStyle } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';

import { PlainPressable } from '@/ui/controls/PlainPressable';
import { useKeyboardInset } from '@/ui/device';
import { SINGLE_LINE_INPUT_FRAME, SingleLineInput } from '@/ui/fields/FieldFrame';
import { useTranslate } from '@/ui/i18n';
import { Control, Layout, Motion, Radius, Space, TypeWeight } from '@/ui/tokens';

import { EditorColors, EditorType } from '../editor-theme';
import { KEEP_TOUCHES } from './browser-input';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';
import { useEditorFrameClose } from './useEditorFrameClose';

// The keyboard does not always come up at the first request while a window is still moving in.
const FOCUS_AGAIN_MS = [120, 300, 500];

const IS_WEB = process.env.EXPO_OS === 'web';

// A browser's field would stay two lines high, with its text at the top.
const GROWS_WITH_TEXT =
  IS_WEB && ({ fieldSizing: 'content', paddingVertical: Space.sm } as TextStyle);

export const inOneLine = (text: string) => text.replace(/[\r\n]+/g, ' ');

type EditorTextSheetProps = {
  visible: boolean;
  initialText: string;
  placeholder?: string;
  maxLength?: number;
  multiline?: boolean;
  onChangeText?: (text: string) => void;
  onCancel: () => void;
  /** Receives the trimmed text, never an empty one. */
  onSubmit: (text: string) => void;
};

/** A typing bar over the keyboard; a touch beside it cancels. */
export function EditorTextSheet({ visible, ...composer }: EditorTextSheetProps) {
  return visible ? <EditorTextComposer {...composer} /> : null;
}

function EditorTextComposer({
  initialText,
  placeholder,
  maxLength = 180,
  multiline = true,
  onChangeText,
  onCancel,
  onSubmit,
}: Omit<EditorTextSheetProps, 'visible'>) {
  const { translate } = useTranslate();
  const keyboardInset = useKeyboardInset();
  const input = useRef<TextInput>(null);
  const [text, setText] = useState(initialText);
  useEditorFrameClose(true, onCancel);

  useEffect(() => {
    if (IS_WEB) {
      // Browsers would go on before the text, phones behind it.
      const field = input.current as unknown as HTMLInputElement;
      field.setSelectionRange(field.value.length, field.value.length);
    }
    const focus = () => input.current?.focus();
    const frame = requestAnimationFrame(focus);
    const timers = FOCUS_AGAIN_MS.map((delayMs) => setTimeout(focus, delayMs));
    return () => {
      cancelAnimationFrame(frame);
      timers.forEach(clearTimeout);
    };
  }, []);

  const lift = useAnimatedStyle(() => ({
    transform: [{ translateY: withTiming(-keyboardInset, { duration: Motion.base }) }],
  }));

  function change(typed: string) {
    const kept = multiline ? typed : inOneLine(typed);
    setText(kept);
    onChangeText?.(kept);
  }

  function submit() {
    const trimmed = text.trim();
    if (trimmed) onSubmit(trimmed);
    else onCancel();
  }

  const shared: TextInputProps & { ref: typeof input } = {
    ref: input,
    autoFocus: true,
    value: text,
    placeholder: placeholder ?? translate('mediaEditor.text.placeholder'),
    placeholderTextColor: EditorColors.textDisabled,
    maxLength,
    returnKeyType: 'done',
    submitBehavior: 'submit',
    // Browsers know only this older name, and without it start a new line.
    blurOnSubmit: IS_WEB || undefined,
    onChangeText: change,
    onSubmitEditing: submit,
    testID: 'media-editor-text-input',
  };
  const look = {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: Control.md,
    maxHeight: 88,
    paddingVertical: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
    textAlign: 'left',
    textAlignVertical: 'center',
    fontSize: EditorType.display,
    fontWeight: TypeWeight.bold,
    color: EditorColors.text,
  } as const;

  return (
    <Animated.View
      accessibilityViewIsModal
      aria-modal
      style={[Layout.fill, { zIndex: 1, justifyContent: 'flex-end' }]}
    >
      <PlainPressable
        accessible={false}
        tabIndex={-1}
        onPress={onCancel}
        testID="media-editor-text-backdrop"
        style={[Layout.fill, KEEP_TOUCHES]}
      />
      <Animated.View
        testID="media-editor-text-composer"
        style={[
          {
            flexDirection: 'row',
            alignItems: 'center',
            gap: Space.md,
            minHeight: 64,
            paddingHorizontal: Space.lg,
            paddingVertical: Space.sm,
            backgroundColor: EditorColors.inputBar,
          },
          lift,
        ]}
      >
        {multiline ? (
          <TextInput {...shared} multiline style={[look, GROWS_WITH_TEXT]} />
        ) : (
          <SingleLineInput {...shared} containerStyle={SINGLE_LINE_INPUT_FRAME} style={look} />
        )}
        <EditorPressable
          label={translate('mediaEditor.text.done')}
          onPress={submit}
          testID="media-editor-text-done"
          style={{
            minWidth: 76,
            minHeight: Control.md,
            paddingHorizontal: Space.lg,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            backgroundColor: EditorColors.accent,
          }}
        >
          <EditorText weight="bold" color="onAccent">
            {translate('mediaEditor.text.done')}
          </EditorText>
        </EditorPressable>
      </Animated.View>
    </Animated.View>
  );
}
