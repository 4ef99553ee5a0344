import type { ReactNode } from 'react';
import { View } from 'react-native';

import { useBottomSafeInset, useIsDesktop, useTabBarHeight } from '../device';
import { useTheme } from '../theme';
import { Radius, Shadows, Space } from '../tokens';

/**
 * The main actions at a screen's foot: fixed over the bottom edge on phones, where the content
 * leaves room for it, and a plain row after the content on wide windows.
 */
export function BottomBar({ children }: { children?: ReactNode }) {
  const theme = useTheme();
  const isDesktop = useIsDesktop();
  const minHeight = useTabBarHeight();
  const paddingBottom = useBottomSafeInset();

  return (
    <View
      style={[
        { flexDirection: 'row', alignItems: 'center', gap: Space.md },
        isDesktop
          ? { paddingTop: Space.xl }
          : {
              position: 'absolute',
              right: 0,
              bottom: 0,
              left: 0,
              zIndex: 40,
              flexWrap: 'wrap',
              minHeight,
              paddingTop: Space.sm,
              paddingHorizontal: Space.lg,
              paddingBottom,
              borderTopWidth: 1,
              borderTopLeftRadius: Radius.lg,
              borderTopRightRadius: Radius.lg,
              borderColor: theme.border,
              backgroundColor: theme.surface,
              ...Shadows.chrome,
            },
      ]}
    >
      {children}
    </View>
  );
}
