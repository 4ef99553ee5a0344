import createIconSet from '@expo/vector-icons/createIconSet';
import type { ColorValue, StyleProp, TextStyle } from 'react-native';

import { useTheme } from '../theme';
import { IconSize } from '../tokens';
import glyphs from './icon-glyphs.json';

const Glyph = createIconSet(glyphs, 'Icons', require('@assets/fonts/Icons.ttf'));

// Declared before the first icon is built, so that icons hold their room while the font is fetched.
if (process.env.EXPO_OS === 'web') Glyph.loadFont().catch(() => {});

/** The font holds only the Ionicons in use: `npm run icons` adds one that the code newly names. */
export type IconName = keyof typeof glyphs;

type IconProps = {
  name: IconName;
  size?: keyof typeof IconSize;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

export function Icon({ name, size = 'md', color, style }: IconProps) {
  const theme = useTheme();
  return (
    <Glyph
      aria-hidden
      name={name}
      size={IconSize[size]}
      color={(color ?? theme.text) as string}
      style={[{ minWidth: IconSize[size], lineHeight: IconSize[size] }, style]}
    />
  );
}
