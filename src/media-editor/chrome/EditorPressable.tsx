import { type PressableProps, type StyleProp, type ViewStyle } from 'react-native';

import { PlainPressable } from '@/ui/controls/PlainPressable';
import { PressedOpacity } from '@/ui/tokens';

// Inside the control, where the rows that scroll do not cut it off.
const FOCUS_RING = { outlineOffset: -2 };

type EditorPressableProps = Omit<PressableProps, 'style'> & {
  label?: string;
  /** Only for a choice: whether it is the one in use. */
  selected?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function EditorPressable({
  label,
  selected,
  disabled = false,
  accessibilityRole = 'button',
  style,
  ...rest
}: EditorPressableProps) {
  const isTab = accessibilityRole === 'tab';
  return (
    <PlainPressable
      accessibilityRole={accessibilityRole}
      accessibilityLabel={label}
      accessibilityState={{ selected, disabled: Boolean(disabled) }}
      aria-pressed={isTab ? undefined : selected}
      aria-selected={isTab ? selected : undefined}
      disabled={disabled}
      {...rest}
      style={({ pressed }) => [FOCUS_RING, style, pressed && { opacity: PressedOpacity.control }]}
    />
  );
}
