import type { ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { FadeInDown } from 'react-native-reanimated';

import { Easings, Motion, Radius, Shadows } from '@/ui/tokens';

import { EditorColors, PANEL_HEIGHT } from '../editor-theme';
import { useIsPanelBeside } from './EditorLayout';

type EditorBottomBlockProps = {
  /** Names the content: another name replaces it, with whatever it held. */
  variant: string;
  height?: number;
  children?: ReactNode;
};

export function EditorBottomBlock({
  variant,
  height = PANEL_HEIGHT,
  children,
}: EditorBottomBlockProps) {
  const isBeside = useIsPanelBeside();
  return (
    <View
      style={{
        flexShrink: 0,
        height,
        borderTopLeftRadius: Radius.lg,
        borderTopRightRadius: Radius.lg,
        backgroundColor: EditorColors.panel,
        ...(!isBeside && Shadows.chrome),
      }}
    >
      <View
        style={{
          flex: 1,
          overflow: 'hidden',
          borderTopLeftRadius: Radius.lg,
          borderTopRightRadius: Radius.lg,
        }}
      >
        <Animated.View
          key={variant}
          entering={
            variant === 'browse'
              ? undefined
              : FadeInDown.duration(Motion.base).easing(Easings.enter)
          }
          style={{ flex: 1 }}
        >
          {children}
        </Animated.View>
      </View>
    </View>
  );
}
