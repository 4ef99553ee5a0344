import { sql, withLocalBackend } from '@/data/testing/local-backend';
import { countCommits } from './testing/commits';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import * as ImagePicker from 'expo-image-picker';
import { ExpoRoot, router, type Href } from 'expo-router';
import { getMockContext } from 'expo-router/build/testing-library/mock-config';
import { Platform, Share } from 'react-native';

import { supabase } from '@/data/backend';
import { photosAfterCamera } from '@/data/media/camera-file';
import { signOutLocally } from '@/data/session/sign-out-locally';
import { addListings } from '@/data/testing/listings';
import { holdAnswers } from '@/data/testing/network';
import { createAccount, signIn } from '@/data/testing/people';
import { confirm } from '@/ui/overlays/dialogs';

import {
  button,
  fieldsOutside,
  findMisplaced,
  openKeyboard,
  PHONE,
  press,
  settle,
  setWindow,
  startPhone,
} from './testing/phone';

jest.mock('@react-native-community/netinfo', () => ({ configure() {}, addEventListener() {} }));
jest.mock('@/notifications/push', () => jest.requireActual('@/notifications/push/index.web'));
jest.mock('@/auth/captcha/TurnstileWidget', () => ({ TurnstileWidget: () => null }));
jest.mock('expo-localization', () => ({ getLocales: () => [{ languageCode: 'es' }] }));
jest.mock('expo-media-library', () => ({}));
jest.mock('@/data/media/camera-file', () => ({ photosAfterCamera: jest.fn() }));
jest.mock('@/sell/photos/halo/AiPhotoHaloSurface', () => ({ AiPhotoHaloSurface: () => null }));
jest.mock('@shopify/react-native-skia', () => ({}));

const backend = withLocalBackend();
const screens = getMockContext('src/screens');

const ADDRESSES = screens
  .keys()
  .filter((file) => !/_layout|workbench|gallery|\(tabs\)\/sell/.test(file))
  .map((file) => file.replace(/^\.|\/\(\w+\)|(\/index)?\.tsx$/g, '') || '/');

/** What fills the place of an id, by the first part of the address. */
let ids: Record<string, string | undefined>;

/** A seller, signed in, with a listing on offer and one that has been bargained for and sold. */
beforeAll(async () => {
  const seller = await createAccount(backend.current);
  const buyer = await createAccount(backend.current);
  const [listing, sold] = await addListings(seller.id, { count: 2 });
  await signIn(backend.current, buyer.email);
  await supabase.rpc('make_offer', { p_listing_id: sold!, p_amount_mxn: 1 }).throwOnError();
  const first = async (table: string) => (await sql<{ id: string }>(`table ${table}`))[0]!.id;
  await signIn(backend.current, seller.email);
  const offer = { p_offer_id: await first('listing_offers'), p_accept: true };
  await supabase.rpc('respond_to_offer', offer).throwOnError();
  const handoff = { p_handoff_id: await first('listing_handoffs') };
  await supabase.rpc('mark_handoff_delivered', handoff).throwOnError();
  await signIn(backend.current, buyer.email);
  await supabase.rpc('confirm_handoff_received', handoff).throwOnError();
  await signIn(backend.current, seller.email);
  const sale = await first('listing_sales');
  const review = { p_sale_id: sale, p_rating: 5, p_body: 'Todo bien' };
  await supabase.rpc('create_or_update_review', review).throwOnError();
  const [offered] = await addListings(buyer.id);
  const [draft] = await addListings(seller.id, { status: 'draft' });
  ids = {
    offered,
    listing,
    draft,
    user: seller.id,
    chat: await first('conversations'),
    sale,
    review: sale,
  };
});

beforeAll(startPhone);

async function open(address: string) {
  await act(async () => router.navigate(address as Href));
  await settle();
}

beforeEach(async () => {
  setWindow(PHONE);
  render(<ExpoRoot context={screens} location="/" />);
  await settle();
});

const TABS = ['/nearby', '/chats', '/profile', '/'] as const;
const sleep = (delayMs: number) => new Promise((resolve) => setTimeout(resolve, delayMs));

const middle = ({ top, height }: { top: number; height: number }) => top + height / 2;
const titleFields = () => screen.queryAllByDisplayValue('Silla').length;

test.each(ADDRESSES)('a phone draws %s', async (address) => {
  const errors = jest.spyOn(console, 'error').mockImplementation(() => {});
  const id = ids[address.split('/')[1]!] ?? 'none';
  await open(address.replace(/\[\w+\]/, id));

  // Outside a text, a string or a number is an error on a phone; a browser just shows it.
  const bareTexts = screen.UNSAFE_root.findAll(({ type }) => typeof type === 'string')
    .filter(({ type }) => !/^Text/.test(String(type)))
    .flatMap(({ children }) => children.filter((child) => typeof child === 'string'));
  const complaints = errors.mock.calls.filter(([text]) => !/\bact\(/.test(String(text)));
  errors.mockClear();
  if (address === '/' || (id !== 'none' && address.includes('[')))
    expect(screen.queryAllByText(/Silla/).length + titleFields()).toBeGreaterThan(0);
  expect(bareTexts).toEqual([]);
  expect(complaints.map((parts) => parts.join(' ').slice(0, 300))).toEqual([]);
  expect(findMisplaced()).toEqual([]);
  if (Platform.OS !== 'ios') return;
  // iOS 26 draws a disc of glass behind a header's button that doesn't decline it.
  const onGlass = screen.UNSAFE_root.findAll(
    ({ type, props }) =>
      String(type) === 'RNSScreenStackHeaderSubview' &&
      /left|right/.test(props.type) &&
      !props.hidesSharedBackground,
  );
  expect(onGlass).toHaveLength(0);
});

test("a seller's own listing is shared through the system's sheet", async () => {
  const share = jest.spyOn(Share, 'share').mockResolvedValue({ action: Share.sharedAction });
  await open('/my-listings');
  await press(/^Compartir/);
  await press(/^Más/);
  expect(share).toHaveBeenCalledTimes(1);
  share.mockRestore();
});

test("a header's button follows its page", async () => {
  await open('/account/edit-profile/bio');
  const save = () => screen.getByRole('button', { name: 'Guardar' });
  expect(save()).toBeDisabled();
  await act(async () => fireEvent.changeText(screen.getByDisplayValue(''), 'Vendo sillas'));
  expect(save()).toBeEnabled();
});

test.each([
  ['a phone', PHONE, 1],
  ['a phone with large text', PHONE, 2],
  ['a tablet', { width: 1024, height: 1366 }, 1],
])("a listing's heart and buttons stand on one line on %s", async (_device, size, fontScale) => {
  await act(async () => setWindow(size, fontScale));
  await open(`/listing/${ids.offered}`);
  const middles = [/favoritos/, /^Oferta$/, /^Chatear$/].map(button).map(middle);
  expect(Math.max(...middles) - Math.min(...middles)).toBeLessThan(2);
  // At twice its size, a long name elsewhere on the page may well break.
  expect(findMisplaced().filter((fault) => /Oferta|Chatear/.test(fault))).toEqual([]);
});

test.each(['/listing/new', '/transactions'])('large text finds its room on %s', async (address) => {
  await act(async () => setWindow(PHONE, 2));
  await open(address);
  expect(findMisplaced()).toEqual([]);
});

test('a draft waits for the photo that its phone still fetches, and is not saved without it', async () => {
  const photo = { uri: 'file:///cloud.jpg', width: 4, height: 3 };
  await open(`/listing/${ids.draft}/edit`);
  fireEvent.changeText(screen.getAllByPlaceholderText(/./)[0]!, 'Silla azul');
  for (const isThere of [false, true]) {
    let answer = () => {};
    jest.spyOn(ImagePicker, 'launchImageLibraryAsync').mockReturnValue(
      new Promise((resolve, reject) => {
        answer = () => (isThere ? resolve({ canceled: false, assets: [photo] }) : reject('cloud'));
      }),
    );
    await press(/^Agregar fotos/);
    await press(/^Guardar borrador/);
    expect(screen.getByRole('button', { name: 'Guardar borrador' })).toBeBusy();
    await act(async () => answer());
    if (!isThere) await screen.findByText(/^No pudimos abrir esta foto/);
  }
  await settle();
  await waitFor(async () => expect(await sql('table listing_photos')).toHaveLength(1));
});

test('who turns pushes off on a phone has none to choose', async () => {
  await open('/settings/notifications');
  expect(screen.getByRole('switch', { name: 'Mensajes' })).toBeEnabled();
  await press(/^Recibir/);
  expect(screen.getByRole('switch', { name: 'Mensajes' })).toBeDisabled();
});

describe('with the keyboard up, a window keeps its field in sight', () => {
  const phones = [PHONE, { width: 360, height: 640 }];
  // In landscape, where the keyboard takes half of it.
  const tablet = [{ width: 1180, height: 820 }];

  test.each<[typeof phones, address: string, ...buttons: RegExp[]]>([
    [phones, '/listing/new', /^Ciudad/],
    [phones, '/listing/new', /^Agregar punto/],
    [phones, '/listing/[id]', /^Oferta$/],
    [phones, '/listing/[id]', /^Denunciar/],
    [phones, '/search/results?q=mesa', /^Zona/],
    [phones, '/search/results?q=mesa', /^Filtros/],
    [phones, '/search/results?q=mesa', /^Guardar búsqueda/],
    [phones, '/nearby', /^Ubicación/i],
    [phones, '/account/edit-profile/city', /^Sin ciudad/],
    [phones, '/chat/[id]', /^Adjuntar/, /^Enviar ubicación/],
    [phones, '/sale/[id]', /seguimiento$/],
    [tablet, '/listing/new', /^Ciudad/],
    [tablet, '/listing/[id]', /^Oferta$/],
    [tablet, '/search/results?q=mesa', /^Zona/],
    [tablet, '/search/results?q=mesa', /^Guardar búsqueda/],
  ])('%j %s %s', async (sizes, address, ...buttons) => {
    await act(async () => setWindow(sizes[0]!));
    const id = address.startsWith('/listing') ? ids.offered : ids[address.split('/')[1]!];
    await open(address.replace('[id]', id!));
    for (const label of buttons) await press(label);
    for (const size of sizes) {
      await act(async () => setWindow(size));
      const keyboardTop = await openKeyboard(sizes === tablet ? 420 : undefined);
      expect(fieldsOutside(keyboardTop)).toEqual([]);
    }
  });
});

if (Platform.OS === 'android') {
  test('a listing form that Android takes down while its camera is open comes back as it stood', async () => {
    const photos = [1, 2, 3].map((number) => ({ uri: `taken-${number}`, width: 4, height: 3 }));
    jest
      .spyOn(ImagePicker, 'requestCameraPermissionsAsync')
      .mockResolvedValue({ granted: true } as never);
    const camera = jest
      .spyOn(ImagePicker, 'launchCameraAsync')
      .mockReturnValue(new Promise(() => {}));
    for (const photo of photos.slice(0, 2)) {
      camera.mockResolvedValueOnce({ canceled: false, assets: [photo] });
    }
    await open('/listing/new');
    await press(/^Cámara/);
    fireEvent.changeText(screen.getAllByPlaceholderText(/./)[0]!, 'Silla');
    // The camera opens at once, however long the photo before is on its way.
    const answer = holdAnswers(/storage.*upload/);
    await press(/^Cámara/);
    await press(/^Cámara/);
    expect(camera).toHaveBeenCalledTimes(3);

    screen.unmount();
    answer();
    jest.mocked(photosAfterCamera).mockImplementationOnce((before) => [...before, photos[2]!]);
    render(<ExpoRoot context={screens} location="/" />);
    await settle();
    expect(await screen.findAllByTestId('listing-photo')).toHaveLength(3);
    expect(titleFields()).toBe(1);
    expect(router.canGoBack()).toBe(true);
  });

  test('what a form has noted for its camera goes when its owner is signed out', async () => {
    screen.unmount();
    const { data } = await supabase.auth.getSession();
    await signOutLocally();
    await AsyncStorage.setItem('brivola:camera-form', '{}');
    render(<ExpoRoot context={screens} location="/" />);
    await settle();
    await supabase.auth.setSession(data.session!);
    expect(await AsyncStorage.getItem('brivola:camera-form')).toBeNull();
  });

  test("the area panel's button stays above the keyboard", async () => {
    await open('/search/results?q=mesa');
    await press(/^Zona/);
    const keyboardTop = await openKeyboard();
    const { top, height } = button(/resultados$/);
    expect(top + height).toBeLessThanOrEqual(keyboardTop);
  });
}

if (Platform.OS === 'ios') {
  test('a chat above a presented page has the whole screen, as the room for its keyboard supposes', async () => {
    await open('/listing/new');
    await act(async () => router.push(`/chat/${ids.chat}`));
    await settle();
    let box = button(/^Adjuntar/);
    while (!box.host.props.stackPresentation) box = box.parent!;
    expect(box.host.props.stackPresentation).toBe('fullScreenModal');
  });

  test('a question shows after a share that was never answered', async () => {
    const share = jest.spyOn(Share, 'share').mockReturnValue(new Promise(() => {}));
    await open(`/listing/${ids.offered}`);
    await press(/^Compartir/);
    await press(/^Más/);
    expect(share).toHaveBeenCalledTimes(1);
    await act(
      async () => void confirm({ title: '¿Seguro?', confirmLabel: 'Sí', cancelLabel: 'No' }),
    );
    await settle();
    expect(screen.getByText('¿Seguro?')).toBeVisible();
  });
}

/** Whether React stops drawing by itself. */
async function comesToRest() {
  for (let tries = 0; tries < 20; tries++) {
    await sleep(700);
    const before = countCommits();
    await sleep(300);
    if (countCommits() - before < 5) return true;
  }
  return false;
}

test('React comes to rest once all tabs were visited', async () => {
  // Under act() React would only draw when it is told to.
  const environment = globalThis as { IS_REACT_ACT_ENVIRONMENT?: boolean };
  environment.IS_REACT_ACT_ENVIRONMENT = false;
  notifyManager.setNotifyFunction((notify) => notify());
  const visited: string[] = [];
  let isAtRest = true;
  for (const tab of [...TABS, ...TABS]) {
    if (!isAtRest) break;
    visited.push(tab);
    router.navigate(tab);
    isAtRest = await comesToRest();
  }
  environment.IS_REACT_ACT_ENVIRONMENT = true;
  expect(visited).toEqual([...TABS, ...TABS]);
});
