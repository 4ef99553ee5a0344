import { useState, type ComponentProps } from 'react';

import { useTheme } from '../theme';
import { SingleLineInput } from './FieldFrame';

/** The points of "1.500" group its digits; any other begins the centavos, and a comma never does. */
const GROUPED = /^\D*\d{1,3}(\.\d{3})+\D*$/;

function readAmount(text: string, maxDigits = Infinity) {
  const centavos = GROUPED.test(text) ? null : text.match(/(\.\d{0,2})\d*\D*$/);
  // A field's `maxLength` would cut "$10,000,000" before its signs are dropped.
  const digits = text.slice(0, centavos?.index).replace(/\D/g, '').slice(0, maxDigits);
  return { digits, centavos: centavos?.[1] ?? '' };
}

/** The whole pesos of an amount as typed or pasted, without its signs. */
export const digitsOf = (text: string) => readAmount(text).digits;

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
  const shown = readAmount(typed, maxDigits).digits === value ? typed : value;

  function change(text: string) {
    const { digits, centavos } = readAmount(text, maxDigits);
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
