import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import type { ColorValue, StyleProp, TextStyle } from 'react-native';

import { useTheme } from '../theme';
import { IconSize } from '../tokens';

// Declared before the first icon is built, so that icons hold their room while the font is fetched.
if (process.env.EXPO_OS === 'web') Ionicons.loadFont().catch(() => {});

export type IconName = ComponentProps<typeof Ionicons>['name'];

type IconProps = {
  name: IconName;
  size?: keyof typeof IconSize;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

export function Icon({ name, size = 'md', color, style }: IconProps) {
  const theme = useTheme();
  return (
    <Ionicons
      aria-hidden
      name={name}
      size={IconSize[size]}
      color={(color ?? theme.text) as string}
      style={[{ minWidth: IconSize[size], lineHeight: IconSize[size] }, style]}
    />
  );
}
