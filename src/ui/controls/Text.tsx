import { useSyncExternalStore, type ReactNode } from 'react';
import {
  Dimensions,
  Text as PlatformText,
  type ColorValue,
  type TextProps as PlatformTextProps,
} from 'react-native';

import { useTheme } from '../theme';
import {
  Fonts,
  MaxFontScale,
  rung as rungStyle,
  Type,
  TypeWeight,
  type ColorKey,
  type TypeKey,
  type TypeWeightKey,
} from '../tokens';

function subscribeToWindow(onChange: () => void) {
  const changes = Dimensions.addEventListener('change', onChange);
  return () => changes.remove();
}

/** The font scale alone: a window that changes its size rebuilds no text. */
function useFontScale() {
  return useSyncExternalStore(subscribeToWindow, () => Dimensions.get('window').fontScale);
}

export type TextProps = PlatformTextProps & {
  rung?: TypeKey;
  weight?: TypeWeightKey;
  color?: ColorKey;
  serif?: boolean;
  /** How far the text follows the system's font scale; without it, all the way. */
  scale?: keyof typeof MaxFontScale;
  /** Line height as a multiple of the font size. */
  leading?: number;
};

export function Text({
  rung = 'body',
  weight,
  color = 'text',
  serif = false,
  scale,
  leading,
  style,
  ...rest
}: TextProps) {
  const theme = useTheme();
  const fontScale = useFontScale();
  const base = Type[rung];
  const fontWeight = weight ? TypeWeight[weight] : base.fontWeight;
  const cap = scale && MaxFontScale[scale];
  const drawnScale = cap ? Math.min(fontScale, cap) : fontScale;

  return (
    <PlatformText
      maxFontSizeMultiplier={cap}
      {...rest}
      style={[
        base,
        { fontWeight, color: theme[color] },
        // The platform scales line heights with the text, so the whole-point height is handed over unscaled.
        leading !== undefined && {
          lineHeight: Math.round(base.fontSize * leading * drawnScale) / drawnScale,
        },
        serif && { fontFamily: fontWeight === '600' ? Fonts.serifSemiBold : Fonts.serif },
        style,
      ]}
    />
  );
}

type ClampedTextProps = PlatformTextProps & { fullText: string; lines?: number };

/** Text cut to a number of lines that a screen reader still reads in full. */
export function ClampedText({ fullText, lines, children, ...rest }: ClampedTextProps) {
  return (
    <PlatformText
      {...rest}
      accessibilityLabel={fullText}
      ellipsizeMode="tail"
      numberOfLines={lines}
    >
      {children ?? fullText}
    </PlatformText>
  );
}

type AdaptiveHeaderTitleProps = { children?: ReactNode; color: ColorValue };

/** The title in the header of the screen stacks. A long one wraps instead of pushing the buttons aside. */
export function AdaptiveHeaderTitle({ children, color }: AdaptiveHeaderTitleProps) {
  return (
    <PlatformText
      accessibilityRole="header"
      maxFontSizeMultiplier={MaxFontScale.chrome}
      style={{
        ...rungStyle('headline', 'bold'),
        fontFamily: Fonts.serif,
        lineHeight: 22,
        textAlign: 'center',
        flexShrink: 1,
        minWidth: 0,
        color,
      }}
    >
      {children}
    </PlatformText>
  );
}
