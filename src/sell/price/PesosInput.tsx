import { useRef, type ReactNode } from 'react';
import type { TextInput, TextStyle, ViewStyle } from 'react-native';

import { PlainPressable } from '@/ui/controls/PlainPressable';
import { AmountInput } from '@/ui/fields/AmountInput';
import { FIELD_INPUT_RESET, singleLineMinHeight } from '@/ui/fields/FieldFrame';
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

export function PesosInput({ name, label, sign, figures, autoFocus, style }: PesosInputProps) {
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
      <AmountInput
        ref={input}
        accessibilityLabel={label}
        autoFocus={autoFocus}
        maxFontSizeMultiplier={MaxFontScale.form}
        placeholder="0"
        value={useFieldValue(name)}
        maxDigits={MAX_DIGITS}
        onChangeDigits={(digits) => form.set({ [name]: digits })}
        containerStyle={[
          { minWidth: 0, minHeight: singleLineMinHeight(figures.fontSize, 6) },
          style,
        ]}
        style={[FIELD_INPUT_RESET, figures, { fontVariant: ['tabular-nums'] }]}
      />
    </>
  );
}
