import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';

/** A band across the top of a thread. */
export function Bar({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const theme = useTheme();
  return (
    <View
      style={[
        Layout.contentBand,
        {
          paddingHorizontal: Space.lg,
          paddingVertical: Space.sm,
          borderBottomWidth: 1,
          borderBottomColor: theme.border,
          backgroundColor: theme.surface,
        },
        style,
      ]}
    >
      {children}
    </View>
  );
}
