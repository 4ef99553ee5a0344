import { useState, type ComponentProps } from 'react';

import { useTheme } from '../theme';
import { SingleLineInput } from './FieldFrame';

/**
 * The whole pesos of an amount as typed or pasted, without its signs. A field's `maxLength` would cut
 * "$10,000,000" before they are dropped.
 */
export const digitsOf = (text: string, maxDigits = Infinity) =>
  text
    .replace(/\.\d{0,2}(?=\D*$)/, '')
    .replace(/\D/g, '')
    .slice(0, maxDigits);

type AmountInputProps = Omit<ComponentProps<typeof SingleLineInput>, 'value' | 'onChangeText'> & {
  value: string;
  onChangeDigits: (digits: string) => void;
  maxDigits?: number;
};

/** An amount in whole pesos: whatever is typed or pasted, only its digits stay. */
export function AmountInput({
  value,
  onChangeDigits,
  maxDigits,
  onBlur,
  ...rest
}: AmountInputProps) {
  const theme = useTheme();
  // A typed point stays in sight until the field is left: the centavos after it would become pesos.
  const [typed, setTyped] = useState('');
  const shown = digitsOf(typed, maxDigits) === value ? typed : value;

  function change(text: string) {
    const digits = digitsOf(text, maxDigits);
    const [centavos = ''] = text.match(/\.\d{0,2}$/) ?? [];
    setTyped(digits + centavos);
    onChangeDigits(digits);
  }

  return (
    <SingleLineInput
      keyboardType="number-pad"
      placeholderTextColor={theme.textPlaceholder}
      selectionColor={theme.tint}
      {...rest}
      value={shown}
      onChangeText={change}
      onBlur={(event) => {
        setTyped('');
        onBlur?.(event);
      }}
    />
  );
}
