import { useFonts } from 'expo-font';
import { useEffect } from 'react';

import { useHomeSnapshot } from '@/browse/recommendations/home-snapshot';
import { useActiveLocation } from '@/data/location/active-location';
import { useAuth } from '@/data/session';
import { useThemePreference } from '@/ui/theme';

import { useLanguagePreference } from './language';
import { hideSplash } from './window';

/** Hides the splash screen once every start-up read has ended, well or badly. */
export function SplashGate() {
  const [fontsLoaded, fontError] = useFonts({
    Fraunces_700Bold: require('@assets/fonts/Fraunces_700Bold.ttf'),
    Fraunces_600SemiBold: require('@assets/fonts/Fraunces_600SemiBold.ttf'),
  });
  const reads = [
    useThemePreference().isHydrated,
    useLanguagePreference().isHydrated,
    !useAuth().isLoading,
    useActiveLocation().isHydrated,
    useHomeSnapshot().isHydrated,
    fontsLoaded || fontError !== null,
  ];
  const isReady = reads.every(Boolean);

  useEffect(() => {
    if (isReady) hideSplash();
  }, [isReady]);

  return null;
}
