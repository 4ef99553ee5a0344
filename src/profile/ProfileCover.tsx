import { useId } from 'react';
import { useWindowDimensions, View, type StyleProp, type ViewStyle } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

import { Photo } from '@/data/media/Photo';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Colors, Layout, MaxContentWidth } from '@/ui/tokens';

import { normalizeProfileBackgroundTheme } from './background-themes';
import { useCoverHeight } from './profile-card';

function useWash(storedTheme: unknown) {
  const theme = useTheme();
  const washes = {
    default: { base: theme.tintSoft, accent: theme.tint, strength: 0.22 },
    garden: { base: theme.sageSoft, accent: theme.sage, strength: 0.3 },
    cobalt: { base: theme.goldSoft, accent: theme.gold, strength: 0.65 },
    night: { base: Colors.dark.surface, accent: Colors.dark.tintSoft, strength: 0.75 },
  };
  return washes[normalizeProfileBackgroundTheme(storedTheme)];
}

function Wash({ accent, strength }: { accent: string; strength: number }) {
  const id = `profileCoverWash${useId().replace(/[^a-z0-9]/gi, '')}`;
  return (
    <View aria-hidden style={Layout.fill}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor={accent} stopOpacity={strength} />
            <Stop offset="1" stopColor={accent} stopOpacity={0} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}

type ProfileCoverProps = {
  theme?: string | null;
  imagePath?: string | null;
  /** A photo that isn't uploaded yet; shown in place of the stored one. */
  imageUri?: string;
  height?: number;
  /** Added to the height of a cover that runs under the status bar. */
  topInset?: number;
  style?: StyleProp<ViewStyle>;
};

/** The band at the top of a profile: its photo, else the wash of its theme. */
export function ProfileCover({
  theme,
  imagePath,
  imageUri,
  height,
  topInset = 0,
  style,
}: ProfileCoverProps) {
  const { translate } = useTranslate();
  const { width } = useWindowDimensions();
  const usualHeight = useCoverHeight();
  const { base, ...wash } = useWash(theme);

  return (
    <View
      style={[
        { width: '100%', overflow: 'hidden', pointerEvents: 'none' },
        { height: (height ?? usualHeight) + topInset, backgroundColor: base },
        style,
      ]}
    >
      {imageUri || imagePath ? (
        <Photo
          uri={imageUri}
          path={imagePath}
          displayWidth={Math.min(width, MaxContentWidth)}
          accessibilityLabel={translate('profile.background.imageA11y')}
          style={{ width: '100%', height: '100%' }}
        />
      ) : (
        <Wash {...wash} />
      )}
    </View>
  );
}
