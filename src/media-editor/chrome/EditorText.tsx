import { Text, type TextProps } from 'react-native';

import { MaxFontScale, TypeWeight, type TypeWeightKey } from '@/ui/tokens';

import { EditorColors, EditorType } from '../editor-theme';

type EditorTextProps = TextProps & {
  size?: keyof typeof EditorType;
  weight?: TypeWeightKey;
  color?: keyof typeof EditorColors;
};

export function EditorText({
  size = 'body',
  weight = 'plain',
  color = 'text',
  style,
  ...rest
}: EditorTextProps) {
  return (
    <Text
      maxFontSizeMultiplier={MaxFontScale.chrome}
      {...rest}
      style={[
        { fontSize: EditorType[size], fontWeight: TypeWeight[weight], color: EditorColors[color] },
        style,
      ]}
    />
  );
}
