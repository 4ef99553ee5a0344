import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout } from '@/ui/tokens';

/** A card's cover is about this wide, so its picture is at hand when the page opens. */
export const PLACEHOLDER_WIDTH = 200;

type PhotoButtonProps = {
  /** The photo; without one the button is a still placeholder. */
  children?: ReactNode;
  onPress: () => void;
  style: StyleProp<ViewStyle>;
};

/** A photo that opens the viewer. */
export function PhotoButton({ children, onPress, style }: PhotoButtonProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={translate('imageViewer.open')}
      feedback="fade"
      disabled={!children}
      onPress={onPress}
      style={[{ overflow: 'hidden', backgroundColor: theme.photoWell }, style]}
    >
      {children ?? (
        <View style={[Layout.centered, { minHeight: 240 }]}>
          <Icon name="image-outline" size="xxl" color={theme.textSecondary} />
        </View>
      )}
    </Pressable>
  );
}
