import '@/ui/overlays/pop-gate';
import './start-up';

import { QueryClientProvider } from '@tanstack/react-query';
import { useNavigationContainerRef } from 'expo-router';
import { DarkTheme, DefaultTheme, ThemeProvider } from 'expo-router/react-navigation';
import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';

import { HomeSnapshotProvider } from '@/browse/recommendations/home-snapshot';
import { watchNavigation, wrapRoot } from '@/data/crash-reports';
import { LanguagePreferenceProvider } from '@/data/language';
import { LocationProvider } from '@/data/location/active-location';
import { queryClient } from '@/data/query-client';
import { AuthProvider } from '@/data/session';
import { NotificationBannerHost } from '@/notifications/banners/NotificationBannerHost';
import { FollowReduceMotion } from '@/ui/FollowReduceMotion';
import { useTranslate } from '@/ui/i18n';
import { DialogHost } from '@/ui/overlays/DialogHost';
import { TapShield } from '@/ui/overlays/TapShield';
import { ToastHost } from '@/ui/overlays/ToastHost';
import { DesktopHeaderContext } from '@/ui/ScreenShell';
import { ThemePreferenceProvider, useResolvedColorScheme, useThemePreference } from '@/ui/theme';
import { Colors, Layout } from '@/ui/tokens';

import { AuthenticatedSessionRuntimeHost } from './AuthenticatedSessionRuntimeHost';
import { DesktopHeaderContent } from './DesktopHeaderContent';
import { GestureRoot } from './GestureRoot';
import { RootStack } from './RootStack';
import { SplashGate } from './SplashGate';
import { useWindowTitle } from './useWindowTitle';
import { dressWindow } from './window';

function ThemedApp() {
  const scheme = useResolvedColorScheme();
  const { isHydrated } = useThemePreference();
  const { language } = useTranslate();
  const { tint, background, surface, text, border } = Colors[scheme];
  const base = scheme === 'dark' ? DarkTheme : DefaultTheme;
  const navigationTheme = {
    ...base,
    colors: { ...base.colors, primary: tint, background, card: surface, text, border },
  };

  useEffect(() => {
    if (isHydrated) dressWindow({ scheme, language });
  }, [isHydrated, scheme, language]);

  return (
    <QueryClientProvider client={queryClient}>
      <StatusBar style={scheme === 'dark' ? 'light' : 'dark'} />
      <AuthProvider>
        <LanguagePreferenceProvider>
          <AuthenticatedSessionRuntimeHost />
          <LocationProvider>
            <HomeSnapshotProvider>
              <SplashGate />
              <ThemeProvider value={navigationTheme}>
                <DesktopHeaderContext value={DesktopHeaderContent}>
                  <RootStack />
                </DesktopHeaderContext>
                <TapShield />
                <NotificationBannerHost />
                <ToastHost />
                <DialogHost />
              </ThemeProvider>
            </HomeSnapshotProvider>
          </LocationProvider>
        </LanguagePreferenceProvider>
      </AuthProvider>
    </QueryClientProvider>
  );
}

function Root() {
  const navigation = useNavigationContainerRef();
  useEffect(() => watchNavigation(navigation), [navigation]);
  useWindowTitle();

  return (
    <GestureRoot style={Layout.fill}>
      <FollowReduceMotion />
      <ThemePreferenceProvider>
        <ThemedApp />
      </ThemePreferenceProvider>
    </GestureRoot>
  );
}

export const RootLayout = wrapRoot(Root);
