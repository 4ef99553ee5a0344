import { useRef, useState } from 'react';
import { Pressable, TextInput, View } from 'react-native';

import { hapticTap, useReduceMotion } from '@/ui/device';
import { Space } from '@/ui/tokens';

import { CodeCell } from './CodeCell';

export const CODE_LENGTH = 6;

const POSITIONS = Array.from({ length: CODE_LENGTH }, (_, index) => index);

type CodeFieldProps = {
  value: string;
  onChange: (value: string) => void;
  error: boolean;
  success?: boolean;
  accessibilityLabel: string;
  autoFocus?: boolean;
};

/** Six cells for a one-time code, typed, pasted or filled in by the system. */
export function CodeField({
  value,
  onChange,
  error,
  success = false,
  accessibilityLabel,
  autoFocus,
}: CodeFieldProps) {
  const input = useRef<TextInput>(null);
  const [isFocused, setIsFocused] = useState(false);
  const reduceMotion = useReduceMotion();

  function handleChangeText(text: string) {
    const digits = text.replace(/\D/g, '').slice(0, CODE_LENGTH);
    if (digits.length > value.length) hapticTap();
    onChange(digits);
  }

  return (
    <Pressable
      accessible={false}
      focusable={false}
      onPress={() => input.current?.focus()}
      style={{ alignSelf: 'flex-start' }}
    >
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
        autoComplete="one-time-code"
        keyboardType="number-pad"
        caretHidden
        value={value}
        onChangeText={handleChangeText}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        // Not quite 0: iOS passes touches, and with them the paste menu, through views it does not draw.
        style={{
          position: 'absolute',
          width: '100%',
          height: '100%',
          opacity: 0.02,
          color: 'transparent',
          outlineWidth: 0,
        }}
      />
    </Pressable>
  );
}
