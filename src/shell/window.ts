import * as SplashScreen from 'expo-splash-screen';
import * as SystemUI from 'expo-system-ui';

import type { Language } from '@/ui/i18n';
import { Colors } from '@/ui/tokens';

export const keepSplash = () => void SplashScreen.preventAutoHideAsync().catch(() => {});

export const hideSplash = () => void SplashScreen.hideAsync().catch(() => {});

export type WindowLook = { scheme: 'light' | 'dark'; language: Language };

/** Dresses what lies around the screens and shows between them while they move. */
export function dressWindow({ scheme }: WindowLook) {
  SystemUI.setBackgroundColorAsync(Colors[scheme].background).catch(() => {});
}

export function nameWindow(_title: string | undefined) {}
