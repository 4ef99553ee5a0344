import type { Ref } from 'react';
import { View, type TextInput } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import {
  FIELD_INPUT_RESET,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '@/ui/fields/FieldFrame';
import { useTranslate } from '@/ui/i18n';
import { Radius, Space } from '@/ui/tokens';

import { EditorColors, EditorIcon, EditorType } from '../editor-theme';
import { EditorPressable } from './EditorPressable';

export const TEXT_FIELD_HEIGHT = 40;

type EditorTextFieldProps = {
  value: string;
  placeholder: string;
  maxLength: number;
  inputRef: Ref<TextInput>;
  onChangeText: (text: string) => void;
  onFocus: () => void;
  onBlur: () => void;
  onCommit: () => void;
};

export function EditorTextField({ inputRef, onCommit, ...input }: EditorTextFieldProps) {
  const { translate } = useTranslate();
  return (
    <View style={{ flexDirection: 'row', height: TEXT_FIELD_HEIGHT }}>
      <SingleLineInput
        {...input}
        ref={inputRef}
        placeholderTextColor={EditorColors.textMuted}
        returnKeyType="done"
        submitBehavior="blurAndSubmit"
        onSubmitEditing={onCommit}
        testID="media-editor-text-input"
        containerStyle={[
          SINGLE_LINE_INPUT_FRAME,
          {
            height: TEXT_FIELD_HEIGHT,
            borderRadius: Radius.sm,
            backgroundColor: EditorColors.control,
          },
        ]}
        style={[
          FIELD_INPUT_RESET,
          {
            paddingHorizontal: Space.md,
            fontSize: EditorType.body,
            color: EditorColors.text,
          },
        ]}
      />
      <EditorPressable
        label={translate('common.done')}
        hitSlop={Space.sm}
        onPress={onCommit}
        testID="media-editor-text-commit"
        style={{
          width: TEXT_FIELD_HEIGHT,
          height: TEXT_FIELD_HEIGHT,
          alignItems: 'center',
          justifyContent: 'center',
        }}
      >
        <Icon name="checkmark" size={EditorIcon.md} color={EditorColors.text} />
      </EditorPressable>
    </View>
  );
}
