import AsyncStorage from '@react-native-async-storage/async-storage';
import { createContext, use, useEffect, useState, type ReactNode } from 'react';

import Localisation, { resolveDeviceLanguage, SUPPORTED_LANGUAGES, type Language } from '@/ui/i18n';

import { supabase } from './backend';
import { createOrder } from './in-order';
import { useUserId } from './session';

type LanguagePreference = 'system' | Language;

type LanguagePreferenceState = {
  preference: LanguagePreference;
  setPreference: (preference: LanguagePreference) => void;
  isHydrated: boolean;
};

const STORAGE_KEY = 'brivola.languagePreference';

const LanguagePreferenceContext = createContext<LanguagePreferenceState>({
  preference: 'system',
  setPreference: () => {},
  isHydrated: false,
});

export const useLanguagePreference = () => use(LanguagePreferenceContext);

const resolve = (preference: LanguagePreference) =>
  preference === 'system' ? resolveDeviceLanguage() : preference;

const isPreference = (value: string | null): value is LanguagePreference =>
  value === 'system' || SUPPORTED_LANGUAGES.some((language) => language === value);

function speak(preference: LanguagePreference) {
  const language = resolve(preference);
  if (Localisation.language !== language) Localisation.setLanguage(language);
}

// The last choice has to be the one that stays in the profile.
const inOrder = createOrder();

export function LanguagePreferenceProvider({ children }: { children: ReactNode }) {
  const [preference, keepPreference] = useState<LanguagePreference>('system');
  const [isHydrated, setIsHydrated] = useState(false);
  const userId = useUserId();

  useEffect(() => {
    AsyncStorage.getItem(STORAGE_KEY)
      .then((stored) => {
        if (!isPreference(stored)) return;
        keepPreference(stored);
        speak(stored);
      })
      .catch(() => {})
      .finally(() => setIsHydrated(true));
  }, []);

  useEffect(() => {
    if (!userId || !isHydrated) return;
    const locale = resolve(preference);
    inOrder(async () => {
      await supabase.from('profiles').update({ locale }).eq('id', userId);
    }).catch(() => {});
  }, [userId, preference, isHydrated]);

  function setPreference(next: LanguagePreference) {
    keepPreference(next);
    speak(next);
    AsyncStorage.setItem(STORAGE_KEY, next).catch(() => {});
  }

  return (
    <LanguagePreferenceContext value={{ preference, setPreference, isHydrated }}>
      {children}
    </LanguagePreferenceContext>
  );
}
