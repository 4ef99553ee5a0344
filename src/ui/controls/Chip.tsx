import { Text, useWindowDimensions } from 'react-native';

import { useHover } from '../device';
import { useTheme, useTone } from '../theme';
import { MaxFontScale, PressedOpacity, Radius, rung, Space } from '../tokens';
import { Icon, type IconName } from './Icon';
import { PlainPressable } from './PlainPressable';

type ChipProps = {
  label: string;
  selected?: boolean;
  onPress?: () => void;
  icon?: IconName;
  /** Shows that the chip opens a picker. */
  expandable?: boolean;
};

/** A pill that picks or toggles one filter or choice. */
export function Chip({ label, selected = false, onPress, icon, expandable = false }: ChipProps) {
  const theme = useTheme();
  const brand = useTone('brand');
  const { width } = useWindowDimensions();
  const { isHovered, hoverProps } = useHover();

  const look = selected
    ? {
        fill: brand.soft,
        border: brand.line,
        label: { ...rung('label', 'bold'), color: theme.accentOnChrome },
        glyph: theme.accentOnChrome,
      }
    : {
        fill: theme.surface,
        border: isHovered ? theme.borderHover : theme.border,
        label: { ...rung('bodySmall', 'semibold'), color: theme.text },
        glyph: theme.textSecondary,
      };

  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityState={{ selected }}
      aria-pressed={selected}
      hitSlop={{ top: 7, bottom: 7 }}
      onPress={onPress}
      style={({ pressed }) => ({
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: Space.sm,
        flexShrink: 0,
        maxWidth: Math.max(44, width - 2 * Space.lg),
        paddingHorizontal: Space.md,
        paddingVertical: Space.sm,
        borderRadius: Radius.pill,
        borderWidth: 1,
        borderColor: look.border,
        backgroundColor: look.fill,
        opacity: pressed ? PressedOpacity.control : 1,
      })}
    >
      {icon && <Icon name={icon} size="sm" color={look.glyph} />}
      <Text
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[look.label, { flexShrink: 1, textAlign: 'center' }]}
      >
        {label}
      </Text>
      {expandable && <Icon name="chevron-down" size="xs" color={look.glyph} />}
    </PlainPressable>
  );
}
