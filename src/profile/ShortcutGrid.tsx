import { View } from 'react-native';

import { Card } from '@/ui/controls/Card';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover, useIsLargeText } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { IconSize, Radius, rung, Space, UpperCaption } from '@/ui/tokens';

type ShortcutItem = {
  key: string;
  icon: IconName;
  label: string;
  count?: number;
  onPress: () => void;
};

type ShortcutGridProps = { title?: string; items: ShortcutItem[]; columns?: number };

/** A card of places to go to, with how much waits there. */
export function ShortcutGrid({ title, items, columns = 4 }: ShortcutGridProps) {
  const perRow = useIsLargeText() ? Math.min(columns, 2) : columns;
  return (
    <View style={{ gap: Space.sm }}>
      {title && (
        <Text
          rung="captionStrong"
          color="textSecondary"
          style={{ ...UpperCaption, paddingHorizontal: Space.hair }}
        >
          {title}
        </Text>
      )}
      <Card style={{ flexDirection: 'row', flexWrap: 'wrap', paddingVertical: Space.sm }}>
        {items.map(({ key, ...item }) => (
          <View key={key} style={{ width: `${100 / perRow}%` }}>
            <Cell {...item} />
          </View>
        ))}
      </Card>
    </View>
  );
}

function badgeText(count?: number) {
  if (!count) return undefined;
  return count > 99 ? '99+' : String(count);
}

function Cell({ icon, label, count, onPress }: Omit<ShortcutItem, 'key'>) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const badge = badgeText(count);
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={badge ? `${label}, ${badge}` : label}
      onPress={onPress}
      style={({ pressed }) => ({
        flexGrow: 1,
        alignItems: 'center',
        gap: Space.sm,
        minHeight: 68,
        paddingVertical: Space.md,
        paddingHorizontal: Space.xs,
        borderRadius: Radius.sm,
        backgroundColor: isHovered || pressed ? theme.tintSoft : 'transparent',
      })}
    >
      <View
        style={{
          // In a column, phones would squeeze the badge to the width of this box.
          flexDirection: 'row',
          width: IconSize.lg,
          height: IconSize.lg,
          alignItems: 'center',
          justifyContent: 'center',
        }}
      >
        <Icon name={icon} color={theme.tint} />
        {badge && <CountBadge text={badge} />}
      </View>
      <Text rung="caption" color="textSecondary" scale="chrome" style={{ textAlign: 'center' }}>
        {label}
      </Text>
    </PlainPressable>
  );
}

function CountBadge({ text }: { text: string }) {
  const theme = useTheme();
  return (
    <View
      style={{
        position: 'absolute',
        top: -5,
        left: 15,
        minWidth: 16,
        paddingHorizontal: Space.xs,
        paddingVertical: 1,
        borderRadius: Radius.pill,
        backgroundColor: theme.tintSoft,
      }}
    >
      <Text
        color="onTintSoft"
        scale="chrome"
        numberOfLines={1}
        style={[rung('nano', 'bold'), { textAlign: 'center' }]}
      >
        {text}
      </Text>
    </View>
  );
}
