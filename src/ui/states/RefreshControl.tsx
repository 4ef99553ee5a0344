import type { ReactNode } from 'react';
import {
  RefreshControl as PlatformRefreshControl,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

import { useTheme } from '../theme';

export type RefreshControlProps = {
  refreshing: boolean;
  onRefresh?: () => void;
  progressViewOffset?: number;
  /** A new read rearranges a feed: unasked, this is called in its place, and only after a while away. */
  onReturn?: () => void;
  /** The scroll view adds these two when it lets the control wrap it. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

export function RefreshControl({ onReturn: _onReturn, ...props }: RefreshControlProps) {
  const theme = useTheme();
  return (
    <PlatformRefreshControl
      {...props}
      tintColor={theme.tint}
      colors={[theme.tint]}
      progressBackgroundColor={theme.surface}
    />
  );
}
