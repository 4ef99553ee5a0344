import type { Href } from 'expo-router';
import type { ReactNode } from 'react';
import { View } from 'react-native';

import { useTheme } from '../theme';
import { Layout, rung, Space } from '../tokens';
import { PASS_THROUGH } from '../touches';
import { BackButton, CloseButton } from './HeaderButtons';
import { ClampedText } from './Text';

type PageTopBarProps = {
  title?: ReactNode;
  right?: ReactNode;
  onBack?: () => void;
  /** A cross in place of the arrow. */
  dismiss?: boolean;
  fallback?: Href;
  /** Over content, which gets the touches that miss the buttons. */
  floating?: boolean;
};

export function PageTopBar({
  title,
  right,
  onBack,
  dismiss = false,
  fallback,
  floating = false,
}: PageTopBarProps) {
  const theme = useTheme();
  const LeaveButton = dismiss ? CloseButton : BackButton;
  const touches = floating && PASS_THROUGH;

  return (
    <View style={[Layout.row2, { gap: Space.md, padding: Space.sm }, touches]}>
      <LeaveButton onPress={onBack} fallback={fallback} floating={floating} />
      <View style={[{ flex: 1, minWidth: 0 }, touches]}>
        {typeof title === 'string' ? (
          <ClampedText
            accessibilityRole="header"
            fullText={title}
            lines={1}
            style={[rung('headline', 'semibold'), { color: theme.text }]}
          />
        ) : (
          title
        )}
      </View>
      {right && <View style={[Layout.row2, touches]}>{right}</View>}
    </View>
  );
}
