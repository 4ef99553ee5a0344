import { Text, View } from 'react-native';

import { useActiveLocation } from '@/data/location/active-location';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Fonts, MaxContentWidth, rung, Space, Type } from '@/ui/tokens';

/** Welcomes people on wide windows. */
export function HomeHero() {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { location } = useActiveLocation();

  return (
    <View
      style={{
        maxWidth: MaxContentWidth,
        gap: Space.xs,
        paddingTop: Space.xl,
        paddingBottom: Space.lg,
      }}
    >
      <Text
        accessibilityRole="header"
        style={{ ...Type.displayLarge, fontFamily: Fonts.serifSemiBold, color: theme.text }}
      >
        {translate('home.tagline')}
      </Text>
      <Text style={{ ...rung('bodySmall', 'semibold'), color: theme.textSecondary }}>
        {location.label
          ? translate('home.exploringNear', { place: location.label })
          : translate('home.exploringAll')}
      </Text>
    </View>
  );
}
