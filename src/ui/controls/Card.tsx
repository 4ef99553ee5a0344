import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { useTheme } from '../theme';
import { Radius, Shadows } from '../tokens';
import type { PressFeedback } from './press-feedback';
import { Pressable } from './Pressable';

function useCardStyle(): ViewStyle {
  const theme = useTheme();
  return {
    backgroundColor: theme.surface,
    borderColor: theme.border,
    borderWidth: 1,
    borderRadius: Radius.md,
    overflow: 'hidden',
    ...Shadows.card,
  };
}

type CardProps = { children?: ReactNode; style?: StyleProp<ViewStyle> };

export function Card({ children, style }: CardProps) {
  return <View style={[useCardStyle(), style]}>{children}</View>;
}

type PressableCardProps = CardProps & {
  onPress?: () => void;
  onLongPress?: () => void;
  accessibilityLabel?: string;
  feedback?: PressFeedback;
};

export function PressableCard({ feedback = 'surface', style, ...rest }: PressableCardProps) {
  return (
    <Pressable
      {...rest}
      accessibilityRole="button"
      feedback={feedback}
      style={[useCardStyle(), style]}
    />
  );
}
