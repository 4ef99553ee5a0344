import { loadAsync } from 'expo-font';
import { useEffect } from 'react';

import { useHomeSnapshot } from '@/browse/recommendations/home-snapshot';
import { useLanguagePreference } from '@/data/language';
import { useActiveLocation } from '@/data/location/active-location';
import { useAuth } from '@/data/session';
import { useThemePreference } from '@/ui/theme';

import { hideSplash } from './window';

// Asked for at once, so that they arrive while the first screen is built.
const fontsSettled = loadAsync({
  Fraunces_700Bold: require('@assets/fonts/Fraunces_700Bold.ttf'),
  Fraunces_600SemiBold: require('@assets/fonts/Fraunces_600SemiBold.ttf'),
}).catch(() => {});

/** Hides the splash screen once every start-up read has ended, well or badly. */
export function SplashGate() {
  const reads = [
    useThemePreference().isHydrated,
    useLanguagePreference().isHydrated,
    !useAuth().isLoading,
    useActiveLocation().isHydrated,
    useHomeSnapshot().isHydrated,
  ];
  const isReady = reads.every(Boolean);

  useEffect(() => {
    if (isReady) void fontsSettled.then(hideSplash);
  }, [isReady]);

  return null;
}
