import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';
import { act, renderHook, screen, waitFor } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';
import { AppState } from 'react-native';

import { LISTING_FORM_DEFAULTS } from '@/data/listings/form';
import { useAuth } from '@/data/session';

import { ListingFormContext } from '../form/form-context';
import { createListingFormState } from '../form/form-state';
import { useFormKeptForCamera } from '../form/useFormKeptForCamera';
import { useCameraReturn } from './useCameraReturn';

jest.mock('@/data/session', () => ({ useAuth: jest.fn() }));

const mockPush = jest.fn();
jest.mock('expo-router', () => ({ useRouter: () => ({ push: mockPush }) }));

/** What lies in the picker's folder. */
let mockFiles: { uri: string; size: number; modificationTime: number }[] = [];
jest.mock('expo-file-system', () => {
  class File {
    constructor(uri: string) {
      const file = mockFiles.find((file) => file.uri === uri);
      Object.assign(this, { uri, exists: file !== undefined, ...file });
    }
  }
  class Directory {
    exists = true;
    list = () => mockFiles.map((file) => new File(file.uri));
  }
  return { File, Directory, Paths: {} };
});

const picked = { uri: 'file:///cache/ImagePicker/1.jpeg', width: 1600, height: 1200 };
const taken = { uri: 'file:///cache/ImagePicker/2.jpeg', width: 0, height: 0 };

function logIn(sessionId?: string) {
  const claims = btoa(JSON.stringify({ session_id: sessionId }));
  const session = sessionId ? ({ access_token: `.${claims}.` } as Session) : null;
  jest.mocked(useAuth).mockReturnValue({ session, isLoading: false, isRecovering: false });
}

function openForm(props: Parameters<typeof useFormKeptForCamera>[0] = {}, photos = [picked]) {
  const host = { onSaveDraft: jest.fn(), ...props };
  const form = createListingFormState(host.defaultValues);
  const changePhotos = jest.fn();
  const wrapper = (props: PropsWithChildren) => <ListingFormContext {...props} value={form} />;
  const { result } = renderHook(() => useFormKeptForCamera(host, photos, changePhotos), {
    wrapper,
  });
  return { form, changePhotos, aroundCamera: result.current };
}

const changed = { title: 'Silla', brand_id: undefined, offers_shipping: false };

/** The app ends while the camera of such a form is open, which leaves a file of that size. */
async function endWithCamera(size: number, props = {}, photos = [picked], typed: object = changed) {
  const { form, aroundCamera } = openForm(props, photos);
  form.set(typed);
  const camera = jest.fn(() => new Promise(() => {}));
  void aroundCamera(camera);
  await waitFor(() => expect(camera).toHaveBeenCalled());
  mockFiles = [
    { ...picked, size: 9, modificationTime: Date.now() - 1000 },
    { ...taken, size, modificationTime: Date.now() + 1000 },
  ];
}

/** Gives the pages that open by themselves. */
async function startApp() {
  mockPush.mockClear();
  renderHook(() => useCameraReturn());
  await waitFor(async () => expect(await AsyncStorage.getAllKeys()).toEqual([]));
  await act(async () => {});
  return mockPush.mock.calls.flat();
}

const defaultValues = {
  ...LISTING_FORM_DEFAULTS,
  brand_id: 7,
  offers_shipping: true,
  price: '500',
};

if (process.env.EXPO_OS === 'android') {
  test.each([
    ['with the photo', 9, [picked, taken]],
    ['whose camera was closed', 0, [picked]],
  ])('the form of a new listing, %s, comes back as it stood', async (_, size, photos) => {
    logIn('today');
    await endWithCamera(size, { defaultValues });
    expect(await startApp()).toEqual(['/listing/new']);

    expect(openForm({ listingId: 'another' }).changePhotos).not.toHaveBeenCalled();
    const { form, changePhotos } = openForm();
    expect(changePhotos.mock.calls).toEqual([[photos]]);
    // Late, as after each start.
    form.adoptDefaults({ offers_shipping: true });
    expect(form.values()).toMatchObject({ ...changed, price: '500' });
    expect(openForm().changePhotos).not.toHaveBeenCalled();
    expect(await startApp()).toEqual([]);
  });

  test("an edited listing's form comes back with what another device has changed meanwhile", async () => {
    const [a, b] = ['a', 'b'].map((uri) => ({ ...picked, uri, storagePath: uri }));
    const listing = { listingId: 'listing', defaultValues, initialPhotos: [a!] };
    logIn('today');
    await endWithCamera(9, listing, [a!, picked]);
    expect(await startApp()).toEqual(['/listing/listing/edit']);
    const { form, changePhotos } = openForm({
      listingId: 'listing',
      defaultValues: { ...defaultValues, price: '400' },
      initialPhotos: [a!, b!],
    });
    expect(changePhotos.mock.calls).toEqual([[[a, b, picked, taken]]]);
    expect(form.values()).toMatchObject({ ...changed, price: '400' });
  });

  test('the next day, photos that the system has cleared away are left out', async () => {
    logIn('today');
    await endWithCamera(0);
    mockFiles = [];
    await startApp();
    expect(openForm().changePhotos.mock.calls).toEqual([[[]]]);
  });

  test('a form that nothing was written into may be left without a question', async () => {
    logIn('today');
    await endWithCamera(0, {}, [], {});
    await startApp();
    expect(openForm().form.hasChanges()).toBe(false);
  });

  test.each([
    ['a log-out', undefined],
    ['a new log-in', 'tomorrow'],
  ])('after %s nothing opens, and nothing is left on the phone', async (_, sessionId) => {
    logIn('today');
    await endWithCamera(9);
    logIn(sessionId);
    expect(await startApp()).toEqual([]);
    expect(openForm().changePhotos).not.toHaveBeenCalled();
  });

  test('a form that had no time to open goes to nobody else', async () => {
    logIn('today');
    await endWithCamera(9);
    await startApp();
    logIn('tomorrow');
    expect(openForm().changePhotos).not.toHaveBeenCalled();
    logIn('today');
    expect(openForm().changePhotos).toHaveBeenCalled();
  });

  test('nothing opens after the end of the camera, nor what was published unseen', async () => {
    logIn('today');
    await endWithCamera(9, { onSaveDraft: undefined });
    expect(await startApp()).toEqual([]);
    await openForm().aroundCamera(async () => taken);
    expect(await startApp()).toEqual([]);
  });

  test('a form that was left stays closed, though its picker has never answered', async () => {
    AppState.currentState = 'active';
    logIn('today');
    await endWithCamera(9);
    await act(async () => screen.unmount());
    expect(await startApp()).toEqual([]);
  });
}

test('the form goes on with the photo, or hears why there is none', async () => {
  logIn('today');
  const { aroundCamera } = openForm();
  expect(await aroundCamera(async () => taken)).toBe(taken);
  await expect(aroundCamera(() => Promise.reject(new Error('no camera')))).rejects.toThrow(
    'no camera',
  );
});
