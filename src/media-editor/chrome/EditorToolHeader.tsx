import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { useTranslate } from '@/ui/i18n';
import type { IconSize } from '@/ui/tokens';

import { BAR_HEIGHT, EditorColors, EditorIcon } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { EditorText } from './EditorText';

type SlotProps = {
  icon: IconName;
  size: keyof typeof IconSize;
  label: string;
  disabled?: boolean;
  onPress: () => void;
  testID: string;
};

function Slot({ icon, size, label, disabled = false, onPress, testID }: SlotProps) {
  return (
    <EditorPressable
      label={label}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      style={{ width: 48, height: 48, alignItems: 'center', justifyContent: 'center' }}
    >
      <Icon
        name={icon}
        size={size}
        color={disabled ? EditorColors.textDisabled : EditorColors.text}
      />
    </EditorPressable>
  );
}

type EditorToolHeaderProps = {
  title: string;
  onCancel: () => void;
  onConfirm: () => void;
  onUndo?: () => void;
  onRedo?: () => void;
  canUndo?: boolean;
  canRedo?: boolean;
};

export function EditorToolHeader({
  title,
  onCancel,
  onConfirm,
  onUndo,
  onRedo,
  canUndo = false,
  canRedo = false,
}: EditorToolHeaderProps) {
  const { translate } = useTranslate();
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        minHeight: BAR_HEIGHT,
        borderBottomWidth: StyleSheet.hairlineWidth,
        borderBottomColor: EditorColors.border,
      }}
    >
      <Slot
        icon="close"
        size={EditorIcon.lg}
        label={translate('common.cancel')}
        onPress={onCancel}
        testID="media-editor-tool-cancel"
      />
      {onUndo && (
        <Slot
          icon="arrow-undo"
          size={EditorIcon.md}
          label={translate('mediaEditor.undo')}
          disabled={!canUndo}
          onPress={onUndo}
          testID="media-editor-undo"
        />
      )}
      <EditorText
        size="title"
        weight="semibold"
        numberOfLines={1}
        style={{ flex: 1, textAlign: 'center' }}
      >
        {title}
      </EditorText>
      {onRedo && (
        <Slot
          icon="arrow-redo"
          size={EditorIcon.md}
          label={translate('mediaEditor.redo')}
          disabled={!canRedo}
          onPress={onRedo}
          testID="media-editor-redo"
        />
      )}
      <Slot
        icon="checkmark"
        size={EditorIcon.lg}
        label={translate('common.done')}
        onPress={onConfirm}
        testID="media-editor-tool-confirm"
      />
    </View>
  );
}
