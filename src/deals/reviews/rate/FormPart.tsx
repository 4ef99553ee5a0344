import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { Space } from '@/ui/tokens';

type FormPartProps = { label: string; hint?: string; error?: string; children: ReactNode };

/** A label over and a line under something that is no text field, in a text field's look. */
export function FormPart({ label, hint, error, children }: FormPartProps) {
  return (
    <View role="group" aria-label={label} style={{ gap: Space.sm }}>
      <Text rung="labelStrong" scale="form">
        {label}
      </Text>
      {children}
      {hint && (
        <Text
          role={error ? 'alert' : undefined}
          rung="caption"
          weight="medium"
          color={error ? 'danger' : 'textSecondary'}
          scale="form"
        >
          {error ?? hint}
        </Text>
      )}
    </View>
  );
}
