import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Space, UpperCaption } from '@/ui/tokens';

const ROW = {
  ...Layout.row2,
  minHeight: Control.lg,
  paddingVertical: Space.sm,
  paddingHorizontal: Space.md,
  // Keeps the browser's focus ring inside the list, which clips it.
  outlineOffset: -2,
} as const;

export const OPTION_LIST = { paddingHorizontal: Space.sm, paddingBottom: Space.sm } as const;

/** Groups at the left; at the right, the options of the one that is open. */
export function TwoColumns({ groups, children }: { groups: ReactNode; children: ReactNode }) {
  const theme = useTheme();
  return (
    <View style={{ flex: 1, flexDirection: 'row' }}>
      <View style={{ width: '42%', backgroundColor: theme.backgroundElement }}>
        <ScrollView showsVerticalScrollIndicator={false}>{groups}</ScrollView>
      </View>
      <View style={{ flex: 1 }}>{children}</View>
    </View>
  );
}

type RowProps = { label: string; selected: boolean; onPress: () => void };

type GroupRowProps = RowProps & {
  icon?: IconName;
  /** For long names beside an icon. */
  compact?: boolean;
  /** Its options are on show. */
  active?: boolean;
};

export function GroupRow({
  label,
  icon,
  compact = false,
  selected,
  active = selected,
  onPress,
}: GroupRowProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityState={{ selected }}
      aria-pressed={selected}
      onPress={onPress}
      style={[
        ROW,
        { paddingRight: Space.xs, borderLeftWidth: 3 },
        compact && { gap: 6, paddingLeft: 6 },
        { borderColor: selected ? theme.tint : 'transparent' },
        isHovered && { backgroundColor: theme.backgroundSelected },
        active && { backgroundColor: theme.surface },
      ]}
    >
      {icon && <Icon name={icon} size="sm" color={selected ? theme.tint : theme.textSecondary} />}
      <Text
        rung={compact ? 'label' : 'body'}
        weight={selected ? 'bold' : 'semibold'}
        color={selected ? 'onTintSoft' : 'text'}
        scale="chrome"
        // A word that doesn't fit ends in an ellipsis instead of being broken anywhere.
        numberOfLines={label.includes(' ') ? undefined : 1}
        style={{ flex: 1, minWidth: 0 }}
      >
        {label}
      </Text>
      {selected && <Icon name="checkmark" size={compact ? 'xs' : 'sm'} color={theme.onTintSoft} />}
    </PlainPressable>
  );
}

export function OptionRow({ label, detail, selected, onPress }: RowProps & { detail?: string }) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={detail ? `${label}, ${detail}` : label}
      accessibilityState={{ selected }}
      aria-pressed={selected}
      onPress={onPress}
      style={({ pressed }) => [
        ROW,
        { borderRadius: Radius.md },
        isHovered && { backgroundColor: theme.backgroundElement },
        (pressed || selected) && { backgroundColor: theme.tintSoft },
      ]}
    >
      <View style={Layout.textColumn}>
        <Text weight="semibold" color={selected ? 'onTintSoft' : 'text'}>
          {label}
        </Text>
        {!!detail && (
          <Text rung="label" weight="plain" color="textSecondary">
            {detail}
          </Text>
        )}
      </View>
      {selected && <Icon name="checkmark" size="sm" color={theme.onTintSoft} />}
    </PlainPressable>
  );
}

export function ColumnTitle({ children }: { children: string }) {
  return (
    <Text
      accessibilityRole="header"
      color="textSecondary"
      style={[UpperCaption, { padding: Space.md, paddingTop: Space.lg, paddingBottom: Space.sm }]}
    >
      {children}
    </Text>
  );
}
