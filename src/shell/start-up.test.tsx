import { withLocalBackend } from '@/data/testing/local-backend';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { QueryObserver } from '@tanstack/react-query';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';
import { getMockContext } from 'expo-router/build/testing-library/mock-config';
import * as SplashScreen from 'expo-splash-screen';
import { AppState, type AppStateStatus } from 'react-native';

import { queryClient } from '@/data/query-client';
import { signInAsNewPerson } from '@/data/testing/people';
import { showBanner } from '@/notifications/banners/queue';
import { getActiveScreen } from '@/notifications/screen-context';

import { RootLayout } from './RootLayout';
import { TabsLayout } from './TabsLayout';

jest.mock('@react-native-community/netinfo', () => ({ configure() {}, addEventListener() {} }));
jest.mock('expo-splash-screen', () => ({
  preventAutoHideAsync: async () => {},
  hideAsync: jest.fn(async () => {}),
}));
jest.mock('expo-font', () => ({
  ...jest.requireActual('expo-font'),
  isLoaded: () => true,
  loadAsync: () => Promise.reject(new Error('The fonts are broken')),
}));
jest.mock('@/notifications/push', () => jest.requireActual('@/notifications/push/index.web'));

const backend = withLocalBackend();

const TABS = ['index', 'nearby', 'sell', 'chats', 'profile'];
const screens = getMockContext({
  _layout: () => <RootLayout />,
  '(tabs)/_layout': TabsLayout,
  ...Object.fromEntries(TABS.map((name) => [`(tabs)/${name}`, () => null])),
});

test('a phone starts in the stored language behind its splash, and banners follow the person', async () => {
  // The stack names screens that this tree leaves out.
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  let readLanguage = (_stored: string) => {};
  const language = new Promise<string>((resolve) => (readLanguage = resolve));
  jest
    .mocked(AsyncStorage.getItem)
    .mockImplementation(async (key) => (key === 'brivola.languagePreference' ? language : null));

  render(<ExpoRoot context={screens} location="/" />);
  await waitFor(() =>
    expect(AsyncStorage.getItem).toHaveBeenCalledWith('brivola:home-snapshot:v2'),
  );
  await act(async () => {});
  expect(SplashScreen.hideAsync).not.toHaveBeenCalled();
  await act(async () => readLanguage('es-MX'));
  expect(SplashScreen.hideAsync).toHaveBeenCalled();
  expect(getActiveScreen()).toBeNull();

  await signInAsNewPerson(backend.current);
  fireEvent.press(screen.getByText('Cerca'));
  await waitFor(() => expect(getActiveScreen()).toBe('/nearby'));

  act(
    () =>
      void showBanner({ dedupeKey: 'a', title: 'Hola', icon: 'star', tone: 'brand', href: '/' }),
  );
  await screen.findByText('Hola', { includeHiddenElements: true });
  await signInAsNewPerson(backend.current);
  expect(screen.queryByText('Hola', { includeHiddenElements: true })).toBeNull();
});

test('a phone that is taken up again reads what has grown old', async () => {
  const moveApp = (state: AppStateStatus) =>
    jest.mocked(AppState.addEventListener).mock.calls.forEach(([, hear]) => hear(state));
  queryClient.mount();
  const read = jest.fn(async () => 'news');
  const shown = new QueryObserver(queryClient, {
    queryKey: ['shown'],
    queryFn: read,
    staleTime: 0,
  });
  const close = shown.subscribe(() => {});
  await waitFor(() => expect(shown.getCurrentResult().data).toBe('news'));

  moveApp('background');
  expect(read).toHaveBeenCalledTimes(1);
  moveApp('active');
  await waitFor(() => expect(read).toHaveBeenCalledTimes(2));
  close();
  queryClient.unmount();
});
