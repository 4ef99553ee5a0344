import type { StyleProp, TextStyle } from 'react-native';

import { ClampedText, Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';

import { formatPresenceStatus, isPresenceOnline, type PresenceRow } from './rules';

type PresenceStatusTextProps = {
  presence?: PresenceRow | null;
  /** The instant that came with the row. */
  now: number;
  style?: StyleProp<TextStyle>;
  /** Cuts the text to so many lines. */
  clampLines?: number;
  maxFontSizeMultiplier?: number;
};

export function PresenceStatusText({
  presence,
  now,
  style,
  clampLines,
  maxFontSizeMultiplier,
}: PresenceStatusTextProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const status = formatPresenceStatus(presence, language, translate, now);
  if (!status) return null;

  const color = isPresenceOnline(presence, now) ? 'sage' : 'textSecondary';
  if (clampLines === undefined) {
    return (
      <Text color={color} style={style} maxFontSizeMultiplier={maxFontSizeMultiplier}>
        {status}
      </Text>
    );
  }
  return (
    <ClampedText
      fullText={status}
      lines={clampLines}
      style={[{ color: theme[color] }, style]}
      maxFontSizeMultiplier={maxFontSizeMultiplier}
    />
  );
}
