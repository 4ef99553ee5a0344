import { sql, withLocalBackend } from './testing/local-backend';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import Localisation from '@/ui/i18n';

import { LanguagePreferenceProvider, useLanguagePreference } from './language';
import { AuthProvider } from './session';
import { countSent, disturb, restoreNetwork } from './testing/network';
import { signInAsNewPerson } from './testing/people';

jest.mock('expo-localization', () => ({ getLocales: () => [{ languageCode: 'es' }] }));

const KEY = 'brivola.languagePreference';
const backend = withLocalBackend();

beforeEach(async () => {
  restoreNetwork();
  await AsyncStorage.clear();
  Localisation.setLanguage('es-MX');
});

const Providers = ({ children }: { children: ReactNode }) => (
  <AuthProvider>
    <LanguagePreferenceProvider>{children}</LanguagePreferenceProvider>
  </AuthProvider>
);

async function startApp() {
  const { result } = renderHook(useLanguagePreference, { wrapper: Providers });
  await waitFor(() => expect(result.current.isHydrated).toBe(true));
  return result;
}

const expectLocale = (userId: string, locale: string) =>
  waitFor(async () =>
    expect(await sql('select locale from profiles where id = $1', userId)).toEqual([{ locale }]),
  );

test.each([
  ['en', 'en', 'en'],
  ['system', 'system', 'es-MX'],
  ['fr', 'system', 'es-MX'],
])('a stored "%s" is the choice "%s" and speaks %s', async (stored, preference, language) => {
  await AsyncStorage.setItem(KEY, stored);
  expect((await startApp()).current.preference).toBe(preference);
  expect(Localisation.language).toBe(language);
});

test('a store that cannot be read leaves the language of the device', async () => {
  jest.mocked(AsyncStorage.getItem).mockRejectedValueOnce(new Error('unreadable'));
  expect((await startApp()).current.preference).toBe('system');
});

test('the profile gets the choice at sign-in, and the last one when an earlier write is slow', async () => {
  await AsyncStorage.setItem(KEY, 'en');
  const app = await startApp();
  const { id } = await signInAsNewPerson(backend.current);
  await expectLocale(id, 'en');

  restoreNetwork();
  disturb(/profiles/, { delayMs: 200 });
  act(() => app.current.setPreference('system'));
  expect(Localisation.language).toBe('es-MX');
  act(() => app.current.setPreference('en'));
  await waitFor(() => expect(countSent(/profiles/)).toBe(2));
  await expectLocale(id, 'en');
  expect(await AsyncStorage.getItem(KEY)).toBe('en');
});
