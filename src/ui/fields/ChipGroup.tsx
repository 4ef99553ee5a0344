import { View } from 'react-native';

import { PlainPressable } from '../controls/PlainPressable';
import { Text } from '../controls/Text';
import { useTheme } from '../theme';
import { Layout, PressedOpacity, Radius, Space } from '../tokens';
import { FieldError } from './FieldError';

type ChipGroupProps<Value extends string> = {
  label: string;
  options: readonly { value: Value; label: string }[];
  value?: Value | null;
  onChange: (value: Value) => void;
  error?: string;
};

/** Chips of which one at a time is chosen. */
export function ChipGroup<Value extends string>({
  label,
  options,
  value,
  onChange,
  error,
}: ChipGroupProps<Value>) {
  const theme = useTheme();
  return (
    <View style={{ gap: Space.md }}>
      <Text rung="labelStrong">{label}</Text>
      <View role="radiogroup" accessibilityLabel={label} style={Layout.wrap2}>
        {options.map((option) => {
          const isChosen = option.value === value;
          return (
            <PlainPressable
              key={option.value}
              accessibilityRole="radio"
              aria-checked={isChosen}
              onPress={() => onChange(option.value)}
              style={({ pressed }) => ({
                justifyContent: 'center',
                paddingHorizontal: Space.lg,
                paddingVertical: Space.md,
                borderWidth: 1,
                borderRadius: Radius.pill,
                borderColor: isChosen ? theme.tintSolid : theme.border,
                backgroundColor: isChosen ? theme.tintSolid : theme.surface,
                opacity: pressed ? PressedOpacity.control : 1,
              })}
            >
              <Text rung="bodySmall" weight="semibold" color={isChosen ? 'onTint' : 'text'}>
                {option.label}
              </Text>
            </PlainPressable>
          );
        })}
      </View>
      <FieldError message={error} />
    </View>
  );
}
