import AsyncStorage from '@react-native-async-storage/async-storage';
import { createContext, use, useEffect, useState, type ReactNode } from 'react';
import { Appearance, useColorScheme } from 'react-native';

import './browser-habits';
import { Colors, type Palette } from './tokens';
import { AisleTones, Tones, type AisleName, type ToneName } from './tones';

export type { AisleName, ToneName } from './tones';

type ThemePreference = 'system' | 'light' | 'dark';

type ThemePreferenceState = {
  preference: ThemePreference;
  setPreference: (preference: ThemePreference) => void;
  isHydrated: boolean;
};

const STORAGE_KEY = 'brivola.themePreference';

const ThemePreferenceContext = createContext<ThemePreferenceState>({
  preference: 'system',
  setPreference: () => {},
  isHydrated: false,
});

// Apart from the preference, so that views are rebuilt only when their colours change.
const SchemeContext = createContext<'light' | 'dark' | null>(null);

function isThemePreference(value: string | null): value is ThemePreference {
  return value === 'system' || value === 'light' || value === 'dark';
}

export function ThemePreferenceProvider({ children }: { children: ReactNode }) {
  const [preference, keepPreference] = useState<ThemePreference>('system');
  const [isHydrated, setIsHydrated] = useState(false);
  const deviceScheme = useColorScheme() === 'dark' ? 'dark' : 'light';

  useEffect(() => {
    AsyncStorage.getItem(STORAGE_KEY)
      .then((stored) => {
        if (isThemePreference(stored)) keepPreference(stored);
      })
      .catch(() => {})
      .finally(() => setIsHydrated(true));
  }, []);

  function setPreference(next: ThemePreference) {
    keepPreference(next);
    AsyncStorage.setItem(STORAGE_KEY, next).catch(() => {});
  }

  return (
    <ThemePreferenceContext value={{ preference, setPreference, isHydrated }}>
      <SchemeContext value={preference === 'system' ? deviceScheme : preference}>
        {children}
      </SchemeContext>
    </ThemePreferenceContext>
  );
}

export function useThemePreference() {
  return use(ThemePreferenceContext);
}

/** The scheme that is drawn: the person's choice, else the device's. */
export function useResolvedColorScheme(): 'light' | 'dark' {
  return use(SchemeContext) ?? (Appearance.getColorScheme() === 'dark' ? 'dark' : 'light');
}

export function useTheme(): Palette {
  return Colors[useResolvedColorScheme()];
}

export function useTone(name: ToneName) {
  return Tones[useResolvedColorScheme()][name];
}

export function useAisleTone(name: AisleName) {
  return AisleTones[useResolvedColorScheme()][name];
}
