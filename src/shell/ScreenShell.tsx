import type { ComponentProps, ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { useScreenStyle } from '@/ui/device';

import { DesktopHeader } from './DesktopHeader';

type ScreenShellProps = {
  header?: ComponentProps<typeof DesktopHeader>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** The frame of a main screen: the desktop header on wide windows, then the screen itself. */
export function ScreenShell({ header, style, children }: ScreenShellProps) {
  return (
    <View style={[useScreenStyle(), style]}>
      <DesktopHeader {...header} />
      {children}
    </View>
  );
}
