import { Icon, type IconName } from '@/ui/controls/Icon';
import { Control, Radius } from '@/ui/tokens';

import { EditorColors, EditorIcon } from '../editor-theme';
import { EditorPressable } from './EditorPressable';

type EditorIconButtonProps = {
  icon: IconName;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  testID?: string;
};

export function EditorIconButton({
  icon,
  label,
  onPress,
  disabled = false,
  testID,
}: EditorIconButtonProps) {
  return (
    <EditorPressable
      label={label}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      style={{
        width: Control.md,
        height: Control.md,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: Radius.pill,
        borderWidth: 1,
        borderColor: EditorColors.border,
        backgroundColor: EditorColors.control,
      }}
    >
      <Icon
        name={icon}
        size={EditorIcon.md}
        color={disabled ? EditorColors.textDisabled : EditorColors.text}
      />
    </EditorPressable>
  );
}
