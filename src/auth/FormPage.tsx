import type { ReactNode } from 'react';
import { View } from 'react-native';

import { useKeyboardOffset } from '@/ui/device';
import { FormScreen } from '@/ui/fields/FormScreen';

/** A scrolling form page below a header, whose end stays reachable while the keyboard is up. */
export function FormPage({ children }: { children: ReactNode }) {
  const { containerRef, onLayout, offset } = useKeyboardOffset();
  return (
    <View ref={containerRef} onLayout={onLayout} style={{ flex: 1 }}>
      <FormScreen scroll offset={offset}>
        {children}
      </FormScreen>
    </View>
  );
}
