import type { Session } from '@supabase/supabase-js';
import { renderHook, waitFor } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { LISTING_FORM_DEFAULTS } from '@/data/listings/form';
import { useAuth } from '@/data/session';

import { ListingFormContext } from '../form/form-context';
import { createListingFormState } from '../form/form-state';
import { useFormKeptForCamera } from '../form/useFormKeptForCamera';
import { reclaimCameraForm } from './camera-form';

jest.mock('@/data/session', () => ({ useAuth: jest.fn() }));

/** What lies in the picker's folder. */
let mockFiles: object[] = [];
jest.mock('expo-file-system', () => {
  class File {}
  class Directory {
    exists = true;
    list = () => mockFiles.map((file) => Object.assign(new File(), file));
  }
  return { File, Directory, Paths: {} };
});

const picked = { uri: 'file:///cache/ImagePicker/1.jpeg', width: 1600, height: 1200 };
const taken = { uri: 'file:///cache/ImagePicker/2.jpeg', width: 0, height: 0 };

function logIn(sessionId: string) {
  const claims = btoa(JSON.stringify({ session_id: sessionId }));
  const session = { access_token: `.${claims}.` } as Session;
  jest.mocked(useAuth).mockReturnValue({ session, isLoading: false, isRecovering: false });
  return session;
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

/** The app ends while the camera of such a form is open, which leaves a file of that size. */
async function endWithCamera(size: number, ...opened: Parameters<typeof openForm>) {
  const { form, aroundCamera } = openForm(...opened);
  form.set(changed);
  const camera = jest.fn(() => new Promise(() => {}));
  void aroundCamera(camera);
  await waitFor(() => expect(camera).toHaveBeenCalled());
  mockFiles = [
    { ...picked, size: 9, modificationTime: Date.now() - 1000 },
    { ...taken, size, modificationTime: Date.now() + 1000 },
  ];
}

const defaultValues = {
  ...LISTING_FORM_DEFAULTS,
  brand_id: 7,
  offers_shipping: true,
  price: '500',
};
const changed = { title: 'Silla', brand_id: undefined, offers_shipping: false };

if (process.env.EXPO_OS === 'android') {
  test.each([
    ['with the photo', 9, [picked, taken]],
    ['whose camera was closed', 0, [picked]],
  ])('the form of a new listing, %s, comes back as it stood', async (_, size, photos) => {
    const session = logIn('today');
    await endWithCamera(size, { defaultValues });
    expect(await reclaimCameraForm(session)).toBeDefined();

    expect(openForm({ listingId: 'another' }).changePhotos).not.toHaveBeenCalled();
    const { form, changePhotos } = openForm();
    expect(changePhotos.mock.calls).toEqual([[photos]]);
    // Late, as after each start.
    form.adoptDefaults({ offers_shipping: true });
    expect(form.values()).toMatchObject({ ...changed, price: '500' });
    expect(openForm().changePhotos).not.toHaveBeenCalled();
    expect(await reclaimCameraForm(session)).toBeUndefined();
  });

  test("an edited listing's form comes back with what another device has changed meanwhile", async () => {
    const [a, b] = ['a', 'b'].map((uri) => ({ ...picked, uri, storagePath: uri }));
    const listing = { listingId: 'listing', defaultValues, initialPhotos: [a!] };
    const session = logIn('today');
    await endWithCamera(9, listing, [a!, picked]);
    expect(await reclaimCameraForm(session)).toMatchObject({ listingId: 'listing' });
    const { form, changePhotos } = openForm({
      listingId: 'listing',
      defaultValues: { ...defaultValues, price: '400' },
      initialPhotos: [a!, b!],
    });
    expect(changePhotos.mock.calls).toEqual([[[a, b, picked, taken]]]);
    expect(form.values()).toMatchObject({ ...changed, price: '400' });
  });

  test('after a log-out, a publishing or the end of the camera, nothing opens', async () => {
    logIn('today');
    await endWithCamera(9);
    expect(await reclaimCameraForm(logIn('tomorrow'))).toBeUndefined();

    const session = logIn('today');
    await endWithCamera(9, { onSaveDraft: undefined });
    expect(await reclaimCameraForm(session)).toBeUndefined();
    await openForm().aroundCamera(async () => taken);
    expect(await reclaimCameraForm(session)).toBeUndefined();
    expect(openForm().changePhotos).not.toHaveBeenCalled();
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
