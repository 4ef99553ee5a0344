import { useRef, type ReactNode } from 'react';
import type { TextInput, TextStyle, ViewStyle } from 'react-native';

import { digitsOf } from '@/data/format';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { FIELD_INPUT_RESET, SingleLineInput, singleLineMinHeight } from '@/ui/fields/FieldFrame';
import { useTheme } from '@/ui/theme';
import { MaxFontScale } from '@/ui/tokens';

import { useFieldValue, useListingForm } from '../form/form-context';

const MAX_DIGITS = 8;
const HIT_SLOP = { top: 12, bottom: 12, left: 16, right: 8 };

type PesosInputProps = {
  name: 'price' | 'original_price';
  label: string;
  /** Stands before the figures; a press on it is meant for them. */
  sign: ReactNode;
  figures: TextStyle & { fontSize: number };
  autoFocus?: boolean;
  style: ViewStyle;
};

/** An amount in whole pesos: whatever is typed or pasted, only its digits stay. */
export function PesosInput({ name, label, sign, figures, autoFocus, style }: PesosInputProps) {
  const theme = useTheme();
  const form = useListingForm();
  const input = useRef<TextInput>(null);
  return (
    <>
      <PlainPressable
        accessible={false}
        tabIndex={-1}
        hitSlop={HIT_SLOP}
        onPress={() => input.current?.focus()}
      >
        {sign}
      </PlainPressable>
      <SingleLineInput
        ref={input}
        accessibilityLabel={label}
        autoFocus={autoFocus}
        keyboardType="number-pad"
        maxFontSizeMultiplier={MaxFontScale.form}
        placeholder="0"
        placeholderTextColor={theme.textPlaceholder}
        selectionColor={theme.tint}
        value={useFieldValue(name)}
        onChangeText={(text) => form.set({ [name]: digitsOf(text, MAX_DIGITS) })}
        containerStyle={[
          { minWidth: 0, minHeight: singleLineMinHeight(figures.fontSize, 6) },
          style,
        ]}
        style={[FIELD_INPUT_RESET, figures, { fontVariant: ['tabular-nums'] }]}
      />
    </>
  );
}
