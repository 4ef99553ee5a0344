import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

function RadioMark({ selected }: { selected: boolean }) {
  const theme = useTheme();
  return (
    <View
      style={{
        width: 24,
        height: 24,
        alignItems: 'center',
        justifyContent: 'center',
        borderWidth: 1.5,
        borderRadius: Radius.pill,
        borderColor: selected ? theme.tint : theme.borderHover,
        backgroundColor: selected ? theme.tint : 'transparent',
      }}
    >
      {selected && <Icon name="checkmark" size="sm" color={theme.onTint} />}
    </View>
  );
}

type CityOptionProps = {
  label: string;
  detail?: string;
  selected: boolean;
  muted?: boolean;
  /** In place of the radio's mark; makes the row a button. */
  trailing?: ReactNode;
  onPress: () => void;
};

export function CityOption({
  label,
  detail,
  selected,
  muted = false,
  trailing,
  onPress,
}: CityOptionProps) {
  const theme = useTheme();
  const role = trailing
    ? ({ accessibilityRole: 'button', accessibilityState: { selected } } as const)
    : ({ accessibilityRole: 'radio', 'aria-checked': selected } as const);

  return (
    <Pressable
      {...role}
      accessibilityLabel={label}
      feedback="fade"
      onPress={onPress}
      style={{
        ...Layout.row3,
        minHeight: 58,
        paddingHorizontal: Space.lg,
        paddingVertical: Space.sm,
        borderWidth: 1,
        borderRadius: Radius.md,
        borderColor: selected ? theme.tint : theme.border,
        backgroundColor: selected ? theme.tintSoft : theme.background,
      }}
    >
      <View style={Layout.textColumn}>
        <Text rung="bodySmallStrong" color={muted ? 'textSecondary' : 'text'}>
          {label}
        </Text>
        {!!detail && (
          <Text rung="caption" color="textSecondary">
            {detail}
          </Text>
        )}
      </View>
      {trailing ?? <RadioMark selected={selected} />}
    </Pressable>
  );
}
