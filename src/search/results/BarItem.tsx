import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Space } from '@/ui/tokens';

import type { SearchSort } from '../filters';

type BarItemProps = {
  label: string;
  accessibilityLabel?: string;
  active: boolean;
  /** Whether its panel is shown. */
  isOpen?: boolean;
  onPress: () => void;
  /** In place of the chevron. */
  children?: ReactNode;
};

export function BarItem({
  label,
  accessibilityLabel = label,
  active,
  isOpen = false,
  onPress,
  children,
}: BarItemProps) {
  const theme = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{ selected: active }}
      aria-pressed={active}
      hitSlop={{ top: Space.sm, bottom: Space.sm }}
      onPress={onPress}
      style={[Layout.row1, { gap: Space.hair, minHeight: Control.md, outlineOffset: -2 }]}
    >
      <Text
        rung="bodySmall"
        weight={active ? 'bold' : 'semibold'}
        color={active ? 'accentOnChrome' : 'text'}
        scale="chrome"
        numberOfLines={1}
        style={{ maxWidth: 160 }}
      >
        {label}
      </Text>
      {children ?? (
        <Icon
          name={isOpen ? 'chevron-up' : 'chevron-down'}
          size="xs"
          color={active ? theme.tint : theme.textSecondary}
        />
      )}
    </Pressable>
  );
}

export function PriceCarets({ sort }: { sort: SearchSort }) {
  const theme = useTheme();
  const colorOf = (own: SearchSort) => (sort === own ? theme.tint : theme.textSecondary);
  return (
    <View>
      <Icon name="caret-up" size="xs" color={colorOf('price_asc')} style={{ marginBottom: -5 }} />
      <Icon name="caret-down" size="xs" color={colorOf('price_desc')} />
    </View>
  );
}
