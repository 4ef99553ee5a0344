import { StyleSheet, View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Space } from '@/ui/tokens';

type PickerFooterProps = {
  resetLabel: string;
  onReset: () => void;
  applyLabel: string;
  onApply: () => void;
  applying?: boolean;
};

export function PickerFooter({
  resetLabel,
  onReset,
  applyLabel,
  onApply,
  applying = false,
}: PickerFooterProps) {
  const theme = useTheme();
  return (
    <View
      style={{
        ...Layout.row3,
        minHeight: 68,
        paddingVertical: Space.md,
        paddingHorizontal: Space.lg,
        borderTopWidth: StyleSheet.hairlineWidth,
        borderColor: theme.border,
      }}
    >
      <Pressable
        accessibilityRole="button"
        onPress={onReset}
        style={[Layout.row2, { minWidth: 94, minHeight: Control.md }]}
      >
        <Icon name="refresh" size="sm" />
        <Text rung="bodyStrong" scale="chrome">
          {resetLabel}
        </Text>
      </Pressable>
      <Button
        size="compact"
        title={applyLabel}
        loading={applying}
        onPress={onApply}
        style={{ flex: 1 }}
      />
    </View>
  );
}
