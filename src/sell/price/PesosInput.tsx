import type { TextStyle, ViewStyle } from 'react-native';

import { FIELD_INPUT_RESET, SingleLineInput, singleLineMinHeight } from '@/ui/fields/FieldFrame';
import { useTheme } from '@/ui/theme';
import { MaxFontScale } from '@/ui/tokens';

import { useFieldValue, useListingForm } from '../form/form-context';

type PesosInputProps = {
  name: 'price' | 'original_price';
  label: string;
  figures: TextStyle & { fontSize: number };
  autoFocus?: boolean;
  style: ViewStyle;
};

/** An amount in whole pesos: whatever is typed or pasted, only its digits stay. */
export function PesosInput({ name, label, figures, autoFocus, style }: PesosInputProps) {
  const theme = useTheme();
  const form = useListingForm();
  return (
    <SingleLineInput
      accessibilityLabel={label}
      autoFocus={autoFocus}
      keyboardType="number-pad"
      maxLength={8}
      maxFontSizeMultiplier={MaxFontScale.form}
      placeholder="0"
      placeholderTextColor={theme.textPlaceholder}
      selectionColor={theme.tint}
      value={useFieldValue(name)}
      onChangeText={(text) => form.set({ [name]: text.replace(/\D/g, '') })}
      containerStyle={[{ minWidth: 0, minHeight: singleLineMinHeight(figures.fontSize, 6) }, style]}
      style={[FIELD_INPUT_RESET, figures, { fontVariant: ['tabular-nums'] }]}
    />
  );
}
