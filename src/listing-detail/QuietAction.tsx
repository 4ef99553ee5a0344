import type { StyleProp, ViewStyle } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { Control, Layout } from '@/ui/tokens';

type QuietActionProps = {
  icon: IconName;
  label: string;
  role?: 'button' | 'link';
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** An icon and a word in the secondary colour, for what must not compete with the main actions. */
export function QuietAction({ icon, label, role = 'button', onPress, style }: QuietActionProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const color = isHovered ? 'text' : 'textSecondary';
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole={role}
      accessibilityLabel={label}
      onPress={onPress}
      style={[Layout.row2, { minHeight: Control.md }, style]}
    >
      <Icon name={icon} size="sm" color={theme[color]} />
      <Text rung="label" color={color} scale="chrome">
        {label}
      </Text>
    </Pressable>
  );
}
