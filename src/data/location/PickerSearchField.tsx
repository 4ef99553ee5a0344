import type { ReactNode } from 'react';
import type { TextInputProps } from 'react-native';

import { useFocus } from '@/ui/device';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '@/ui/fields/FieldFrame';
import { useTheme } from '@/ui/theme';
import { Control, Type } from '@/ui/tokens';

type PickerSearchFieldProps = TextInputProps & { leading?: ReactNode; trailing?: ReactNode };

/** For names of cities and places, which no keyboard should correct. */
export function PickerSearchField({ leading, trailing, ...input }: PickerSearchFieldProps) {
  const theme = useTheme();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame
      height={Control.md}
      focused={isFocused}
      leading={leading}
      trailing={trailing}
      style={{ backgroundColor: theme.backgroundElement }}
    >
      <SingleLineInput
        {...input}
        {...focusProps}
        placeholderTextColor={input.placeholderTextColor ?? theme.textSecondary}
        autoCapitalize="none"
        autoCorrect={false}
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, Type.body, { color: theme.text }]}
      />
    </FieldFrame>
  );
}
