import { withLocalBackend } from '@/data/testing/local-backend';

import { focusManager } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as ImagePicker from 'expo-image-picker';
import { ExpoRoot, router, type Href } from 'expo-router';
import { getMockContext } from 'expo-router/build/testing-library/mock-config';
import { useEffect } from 'react';
import { Keyboard, Platform, ScrollView } from 'react-native';

import { supabase } from '@/data/backend';
import { signOutLocally } from '@/data/session/sign-out-locally';
import { addListings } from '@/data/testing/listings';
import { createAccount, signIn } from '@/data/testing/people';
import { showBanner } from '@/notifications/banners/queue';
import { MESSAGE_VISUAL, notificationHref } from '@/notifications/presentation';

import { press, settle, startPhone } from './testing/phone';

jest.mock('@react-native-community/netinfo', () => ({ configure() {}, addEventListener() {} }));
jest.mock('@/notifications/push', () => jest.requireActual('@/notifications/push/index.web'));
jest.mock('@/auth/captcha/TurnstileWidget', () => ({ TurnstileWidget: () => null }));
jest.mock('expo-localization', () => ({ getLocales: () => [{ languageCode: 'es' }] }));
jest.mock('expo-media-library', () => ({}));
jest.mock('@shopify/react-native-skia', () => ({}));

const mockEditor = { opened: jest.fn(), closed: jest.fn() };
function MockEditor() {
  useEffect(() => {
    mockEditor.opened();
    return mockEditor.closed;
  }, []);
  return null;
}
jest.mock('@/media-editor/DeferredMediaEditor', () => ({ DeferredMediaEditor: MockEditor }));

const backend = withLocalBackend();
const screens = getMockContext('src/screens');

let sellerId: string;
let chatId: string;

beforeAll(async () => {
  sellerId = (await createAccount(backend.current)).id;
  const [listingId] = await addListings(sellerId);
  await signIn(backend.current, (await createAccount(backend.current)).email);
  const chat = await supabase.rpc('get_or_create_conversation', { p_listing_id: listingId! });
  chatId = chat.data!;
  await startPhone();
});

beforeEach(async () => {
  render(<ExpoRoot context={screens} location="/" />);
  await settle();
});
afterEach(() => jest.restoreAllMocks());

async function open(address: string) {
  await act(async () => router.navigate(address as Href));
  await settle();
}

async function goBack() {
  await act(async () => router.back());
  await settle();
}

/** Each time nine hours later. */
test('home has at its top what has come since, whichever way somebody returns', async () => {
  const readClock = Date.now;
  let passedMs = 0;
  jest.spyOn(Date, 'now').mockImplementation(() => readClock() + passedMs);

  const ways: [title: string, leave: () => unknown, comeBack: () => unknown][] = [
    ['Su pestaña', () => {}, () => press(/^Inicio/)],
    ['Otra pestaña', () => open('/nearby'), () => press(/^Inicio/)],
    ['Otra página', () => open('/favorites'), goBack],
    ['Otra aplicación', () => focusManager.setFocused(false), () => focusManager.setFocused(true)],
  ];
  for (const [title, leave, comeBack] of ways) {
    await act(async () => void (await leave()));
    passedMs += 9 * 3_600_000;
    await addListings(sellerId, { title });
    await act(async () => void (await comeBack()));
    await settle();
    expect(screen.getByText(title)).toBeVisible();
  }
});

async function tellNews(title: string, href: Href) {
  await act(async () => void showBanner({ ...MESSAGE_VISUAL, dedupeKey: title, title, href }));
  return screen.findByRole('button', { name: title });
}

async function tapNews(title: string, href: Href) {
  const banner = await tellNews(title, href);
  await act(async () => void fireEvent(banner, 'accessibilityAction'));
  await settle();
  expect(banner).not.toBeOnTheScreen();
}

test('news of a sale shows the sales on the page of trades, which stays', async () => {
  const href = notificationHref({ type: 'listing_sold' }, null);
  const tab = () => screen.getByRole('tab', { selected: true });
  await open('/transactions');
  expect(tab()).toHaveTextContent(/^Compras/);
  for (const title of ['Sobre las compras', 'Sobre las ventas']) {
    await tapNews(title, href);
    expect(tab()).toHaveTextContent(/^Ventas/);
  }

  await press(/^Compras/);
  const banner = await tellNews('Ya vista', href);
  await press(/^Ventas/);
  expect(banner).not.toBeOnTheScreen();
  await goBack();
  expect(router.canGoBack()).toBe(false);
});

test.each([
  ['/transactions', /^Ventas/],
  ['/my-listings', /^Vendidos/],
])(
  'a swipe on %s turns its page, though another is open when it comes to rest',
  async (page, tab) => {
    await open(page);
    const pager = screen
      .UNSAFE_getAllByType(ScrollView)
      .find(({ props }) => props.pagingEnabled as boolean)!;
    await open(`/chat/${chatId}`);
    const layoutMeasurement = { width: 400, height: 600 };
    fireEvent(pager, 'momentumScrollEnd', {
      nativeEvent: { contentOffset: { x: 400 }, layoutMeasurement },
    });
    await settle();
    await goBack();
    expect(screen.getByRole('tab', { selected: true })).toHaveTextContent(tab);
  },
);

test('news of the chat on show leaves it as it is, one step from where it was opened', async () => {
  const href: Href = `/chat/${chatId}`;
  await open(href);
  const field = () => screen.getByPlaceholderText(/mensaje/i);
  fireEvent.changeText(field(), 'A medio escr');
  const banner = await tellNews('¿Sigues ahí?', href);
  fireEvent(banner, 'touchStart', { nativeEvent: { pageX: 60, pageY: 70 } });
  fireEvent(banner, 'accessibilityAction');
  // The rest of a double tap would press "back" below it.
  expect(screen.getByTestId('tap-shield')).toHaveStyle({ left: 20, top: 30 });
  await settle();
  expect(banner).not.toBeOnTheScreen();
  expect(field()).toHaveDisplayValue('A medio escr');
  await goBack();
  expect(router.canGoBack()).toBe(false);
});

const photo = (uri: string) => ({ canceled: false, assets: [{ uri, width: 4, height: 3 }] });

test.each<[string, () => unknown, dismissals: number]>([
  // Android's window does so by itself.
  ['take it from its message', () => {}, Platform.OS === 'ios' ? 1 : 0],
  ['leave it to a sheet above', () => press(/^Oferta/), 0],
  ['leave it to another page', () => open('/search'), 0],
])('photos for a chat that find a keyboard open %s', async (_, goOn, dismissals) => {
  let answer = (_: unknown) => {};
  jest
    .spyOn(ImagePicker, 'launchImageLibraryAsync')
    .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)) as never);
  await open(`/chat/${chatId}`);
  await press(/^Adjuntar/);
  await press(/^Enviar imagen/);
  await goOn();

  const dismiss = jest.spyOn(Keyboard, 'dismiss').mockClear();
  await act(async () => answer(photo('a')));
  await screen.findByText('1/6', { includeHiddenElements: true });
  expect(dismiss).toHaveBeenCalledTimes(dismissals);
});

test('photos for a chat outlast news that is opened from over them, their picker and their editor', async () => {
  const gallery = jest.spyOn(ImagePicker, 'launchImageLibraryAsync');
  gallery.mockResolvedValueOnce(photo('a') as never);
  await open(`/chat/${chatId}`);
  await press(/^Adjuntar/);
  await press(/^Enviar imagen/);
  await screen.findByText('1/6');

  let answer = (_: unknown) => {};
  gallery.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)) as never);
  await press(/^Galería/);
  await tapNews('Durante la galería', '/notifications');
  await act(async () => answer(photo('b')));
  await goBack();
  expect(await screen.findByText('2/6')).toBeOnTheScreen();

  await press(/^Editar foto/);
  await tapNews('Durante la edición', '/notifications');
  await goBack();
  expect(mockEditor.opened).toHaveBeenCalledTimes(1);
  expect(mockEditor.closed).not.toHaveBeenCalled();

  await act(async () => void (await signOutLocally()));
  await settle();
  expect(screen.queryByText('2/6')).toBeNull();
});
