import { createContext, createElement, use, type ComponentType, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { useIsDesktop, useScreenStyle } from './device';

/** The height that other parts reckon with, such as banners that appear below the header. */
export const DesktopHeaderHeight = 67;

export type DesktopHeaderProps = {
  /** The search text to show. */
  query?: string;
  maxWidth?: number;
};

/** The header shows search, chats and notifications, whose pages show it: the shell hands it down. */
export const DesktopHeaderContext = createContext<ComponentType<DesktopHeaderProps> | null>(null);

/** The app's header in wide windows; nothing in narrow ones. */
export function DesktopHeader(props: DesktopHeaderProps) {
  const header = use(DesktopHeaderContext);
  return useIsDesktop() && header ? createElement(header, props) : null;
}

type ScreenShellProps = {
  header?: DesktopHeaderProps;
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
