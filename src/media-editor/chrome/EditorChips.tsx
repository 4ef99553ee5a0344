import { ScrollView } from 'react-native';
import Animated, { interpolateColor, useAnimatedStyle } from 'react-native-reanimated';

import { Control, MaxFontScale, Radius, Space, TypeWeight } from '@/ui/tokens';

import { EditorColors, EditorType } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { useSelectionProgress } from './useSelectionProgress';

type EditorChipProps = {
  label: string;
  selected: boolean;
  disabled: boolean;
  onPress: () => void;
  testID?: string;
};

function EditorChip({ label, selected, disabled, onPress, testID }: EditorChipProps) {
  const progress = useSelectionProgress(selected);
  const pill = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(
      progress.get(),
      [0, 1],
      [EditorColors.control, EditorColors.controlSelected],
    ),
    borderColor: interpolateColor(
      progress.get(),
      [0, 1],
      [EditorColors.control, EditorColors.accent],
    ),
  }));
  const text = useAnimatedStyle(() => ({
    color: interpolateColor(progress.get(), [0, 1], [EditorColors.textMuted, EditorColors.accent]),
  }));

  return (
    <EditorPressable
      label={label}
      selected={selected}
      disabled={disabled}
      hitSlop={Space.xs}
      onPress={onPress}
      testID={testID}
    >
      <Animated.View
        style={[
          {
            minWidth: 60,
            height: Control.sm,
            paddingHorizontal: Space.lg,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            borderWidth: 1,
          },
          pill,
        ]}
      >
        <Animated.Text
          maxFontSizeMultiplier={MaxFontScale.chrome}
          style={[{ fontSize: EditorType.caption, fontWeight: TypeWeight.semibold }, text]}
        >
          {label}
        </Animated.Text>
      </Animated.View>
    </EditorPressable>
  );
}

type EditorChipRowProps<Value extends string> = {
  options: readonly { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
  disabled?: boolean;
};

export function EditorChipRow<Value extends string>({
  options,
  value,
  onChange,
  disabled = false,
}: EditorChipRowProps<Value>) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={{ flexGrow: 0, flexShrink: 1, maxWidth: '100%' }}
      contentContainerStyle={{ gap: Space.sm }}
    >
      {options.map((option) => (
        <EditorChip
          key={option.value}
          label={option.label}
          selected={option.value === value}
          disabled={disabled}
          onPress={() => onChange(option.value)}
          testID={`media-editor-option-${option.value}`}
        />
      ))}
    </ScrollView>
  );
}
