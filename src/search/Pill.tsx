import { Icon, type IconName } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { ClampedText } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { Control, Layout, MaxFontScale, Radius, Space, Type } from '@/ui/tokens';

type PillProps = {
  label: string;
  /** What a shortened label stands for. */
  fullLabel?: string;
  accessibilityLabel?: string;
  icon?: IconName;
  trailingIcon?: IconName;
  /** Left out by a pill that is neither on nor off. */
  active?: boolean;
  onPress: () => void;
};

/** A control above the results in a wide window. */
export function Pill({
  label,
  fullLabel = label,
  accessibilityLabel = label,
  icon,
  trailingIcon,
  active,
  onPress,
}: PillProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const color = active ? theme.onTintSoft : theme.text;
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ selected: active }}
      aria-pressed={active}
      onPress={onPress}
      style={{
        ...Layout.row2,
        maxWidth: 220,
        minHeight: Control.sm,
        paddingHorizontal: Space.md,
        borderWidth: 1,
        borderRadius: Radius.pill,
        borderColor: active || isHovered ? theme.tint : theme.border,
        backgroundColor: active ? theme.tintSoft : theme.surface,
      }}
    >
      {icon && <Icon name={icon} size="sm" color={active ? theme.tint : theme.text} />}
      <ClampedText
        fullText={fullLabel}
        lines={1}
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[Type.labelStrong, { flexShrink: 1, color }]}
      >
        {label}
      </ClampedText>
      {trailingIcon && <Icon name={trailingIcon} size="xs" color={color} />}
    </Pressable>
  );
}
