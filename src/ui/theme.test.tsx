import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { useColorScheme } from 'react-native';

import {
  ThemePreferenceProvider,
  useResolvedColorScheme,
  useThemePreference,
  useTone,
} from './theme';

jest.mock('react-native/Libraries/Utilities/useColorScheme', () => ({
  __esModule: true,
  default: jest.fn(() => 'light'),
}));

const KEY = 'brivola.themePreference';

function renderTheme() {
  return renderHook(
    () => ({
      ...useThemePreference(),
      scheme: useResolvedColorScheme(),
      neutral: useTone('neutral'),
    }),
    { wrapper: ThemePreferenceProvider },
  );
}

beforeEach(() => AsyncStorage.clear());
afterEach(() => jest.restoreAllMocks());

test.each([
  { stored: 'dark', preference: 'dark', scheme: 'dark' },
  { stored: 'light', preference: 'light', scheme: 'light' },
  { stored: 'Dark', preference: 'system', scheme: 'light' },
  { stored: '"dark"', preference: 'system', scheme: 'light' },
])('a stored $stored is read as $preference', async ({ stored, preference, scheme }) => {
  await AsyncStorage.setItem(KEY, stored);
  const { result } = renderTheme();
  await waitFor(() => expect(result.current.isHydrated).toBe(true));
  expect(result.current).toMatchObject({ preference, scheme });
  expect(await AsyncStorage.getItem(KEY)).toBe(stored);
});

test('a choice is drawn at once and kept for the next start', async () => {
  const { result } = renderTheme();
  await waitFor(() => expect(result.current.isHydrated).toBe(true));
  act(() => result.current.setPreference('dark'));
  expect(result.current.scheme).toBe('dark');
  expect(result.current.neutral.on).toBe('#171210');
  expect(await AsyncStorage.getItem(KEY)).toBe('dark');
});

test('a store that fails does not hold up the start', async () => {
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('disk'));
  const { result } = renderTheme();
  await waitFor(() => expect(result.current.isHydrated).toBe(true));
  expect(result.current.preference).toBe('system');
});

test('the device decides while nobody has chosen', async () => {
  const { result, rerender } = renderTheme();
  await waitFor(() => expect(result.current.isHydrated).toBe(true));
  jest.mocked(useColorScheme).mockReturnValue('dark');
  rerender({});
  expect(result.current.scheme).toBe('dark');
  act(() => result.current.setPreference('light'));
  expect(result.current.scheme).toBe('light');
});
