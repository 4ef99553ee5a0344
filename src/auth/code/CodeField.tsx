import { useRef, useState } from 'react';
import {
  Platform,
  StyleSheet,
  TextInput,
  View,
  type TextInputSelectionChangeEvent,
  type TextStyle,
} from 'react-native';

import { hapticTap, useReduceMotion } from '@/ui/device';
import { ServerError } from '@/ui/fields/ServerError';
import { Space } from '@/ui/tokens';

import { CodeCell } from './CodeCell';

export const CODE_LENGTH = 6;

const POSITIONS = Array.from({ length: CODE_LENGTH }, (_, index) => index);

/** The code in the input's new text. A whole code pasted behind the old digits replaces them. */
function readCode(text: string, before: string) {
  const digits = text.replace(/\D/g, '');
  const added = text.startsWith(before) ? digits.slice(before.length) : '';
  return (added.length >= CODE_LENGTH ? added : digits).slice(0, CODE_LENGTH);
}

type CodeFieldProps = {
  value: string;
  onChange: (value: string) => void;
  /** The return key was pressed. */
  onSubmit?: () => void;
  error: boolean;
  success?: boolean;
  accessibilityLabel: string;
  autoFocus?: boolean;
};

/** Six cells for a one-time code, typed, pasted or filled in by the system. */
export function CodeField({
  value,
  onChange,
  onSubmit,
  error,
  success = false,
  accessibilityLabel,
  autoFocus,
}: CodeFieldProps) {
  const input = useRef<TextInput>(null);
  const [isFocused, setIsFocused] = useState(false);
  const reduceMotion = useReduceMotion();

  function handleChangeText(text: string) {
    const code = readCode(text, value);
    if (code.length > value.length) hapticTap();
    onChange(code);
  }

  // Nobody sees the input's own caret, so a click may not leave it between the digits.
  function keepCaretAtEnd({ nativeEvent: { selection } }: TextInputSelectionChangeEvent) {
    const element = input.current as unknown as HTMLInputElement;
    const { length } = element.value;
    if (selection.start === selection.end) element.setSelectionRange(length, length);
  }

  return (
    <View style={{ alignSelf: 'center', maxWidth: '100%', marginVertical: Space.sm }}>
      <View
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        style={{ flexDirection: 'row', gap: Space.sm }}
      >
        {POSITIONS.map((index) => (
          <CodeCell
            key={index}
            char={value[index] ?? ''}
            active={isFocused && index === value.length}
            error={error}
            success={success}
            reduceMotion={reduceMotion}
          />
        ))}
      </View>
      <TextInput
        ref={input}
        accessibilityLabel={accessibilityLabel}
        autoFocus={autoFocus}
        autoComplete={Platform.OS === 'android' ? 'sms-otp' : 'one-time-code'}
        textContentType="oneTimeCode"
        keyboardType="number-pad"
        caretHidden
        blurOnSubmit={false}
        value={value}
        onChangeText={handleChangeText}
        onSelectionChange={Platform.OS === 'web' ? keepCaretAtEnd : undefined}
        onSubmitEditing={onSubmit}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={[StyleSheet.absoluteFill, INVISIBLE]}
      />
    </View>
  );
}

/** The message line, centred under the cells. */
export function CodeError({ message }: { message: string | null }) {
  if (!message) return null;
  return (
    <View style={{ alignItems: 'center' }}>
      <ServerError message={message} />
    </View>
  );
}

const INVISIBLE: TextStyle = {
  // Not quite 0: iOS passes touches, and with them the paste menu, through views it does not draw.
  opacity: 0.02,
  color: 'transparent',
  outlineWidth: 0,
  // On a phone every tap lands behind so small a text; a browser would zoom in on it.
  ...Platform.select<TextStyle>({
    web: { fontSize: 16, width: '100%' },
    default: { fontSize: 1, padding: 0 },
  }),
};
