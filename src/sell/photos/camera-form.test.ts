import type { Session } from '@supabase/supabase-js';
import { act, renderHook } from '@testing-library/react-native';
import { getPendingResultAsync } from 'expo-image-picker';

import { useAuth } from '@/data/session';

import { useFormKeptForCamera } from '../form/useFormKeptForCamera';
import { reclaimCameraForm, takeReclaimedPhotos } from './camera-form';

jest.mock('expo-image-picker', () => ({ getPendingResultAsync: jest.fn() }));
jest.mock('@/data/session', () => ({ useAuth: jest.fn() }));

const photo = { uri: 'file:///cache/photo.jpg', width: 1600, height: 1200 };

function logIn(sessionId: string) {
  const claims = btoa(JSON.stringify({ session_id: sessionId }));
  const session = { access_token: `.${claims}.` } as Session;
  jest.mocked(useAuth).mockReturnValue({ session, isLoading: false, isRecovering: false });
  return session;
}

/** Opens the camera of a new listing's form, whose draft is saved after a while. */
async function openCamera(savedAfterMs: number) {
  let closeCamera = (_: unknown) => {};
  const takePhoto = jest.fn(() => new Promise((resolve) => (closeCamera = resolve)));
  const save = () =>
    new Promise<string>((resolve) => setTimeout(() => resolve('draft'), savedAfterMs));
  const { result } = renderHook(() => useFormKeptForCamera(undefined, save));
  void result.current.aroundCamera(takePhoto);
  await act(() => jest.advanceTimersByTimeAsync(3000));
  expect(takePhoto).toHaveBeenCalledTimes(1);
  return { closeCamera: () => act(async () => closeCamera(photo)) };
}

beforeEach(() => {
  jest.useFakeTimers();
  jest
    .mocked(getPendingResultAsync)
    .mockResolvedValue({ canceled: false, assets: [photo] } as never);
});
afterEach(() => jest.useRealTimers());

if (process.env.EXPO_OS === 'android') {
  test.each([
    ['before the camera opened', 500, 'draft'],
    ['while it was open', 5000, 'draft'],
    ['too late', 50_000, null],
  ])('an app that ended with its draft saved %s goes on there', async (_, savedAfterMs, id) => {
    const session = logIn('today');
    await openCamera(savedAfterMs);
    await act(() => jest.advanceTimersByTimeAsync(10_000));

    expect(await reclaimCameraForm(session)).toEqual({ listingId: id });
    expect(takeReclaimedPhotos('another')).toEqual([]);
    expect(takeReclaimedPhotos(id)).toEqual([photo]);
    expect(takeReclaimedPhotos(id)).toEqual([]);
    expect(await reclaimCameraForm(session)).toBeUndefined();
  });

  test('with a draft from the camera before, the form goes on there while the next is saved', async () => {
    const session = logIn('today');
    const keep = jest.fn(() => new Promise<string>(() => {})).mockResolvedValueOnce('draft');
    const { result } = renderHook(() => useFormKeptForCamera(undefined, keep));
    await act(() => result.current.aroundCamera(async () => photo));
    void result.current.aroundCamera(() => new Promise(() => {}));
    await act(() => jest.advanceTimersByTimeAsync(4000));
    expect(await reclaimCameraForm(session)).toEqual({ listingId: 'draft' });
    expect(takeReclaimedPhotos('draft')).toEqual([photo]);
  });

  test('after a log-out, or once the camera has closed, nothing opens and no form gets the photo', async () => {
    logIn('today');
    await openCamera(500);
    expect(await reclaimCameraForm(logIn('tomorrow'))).toBeUndefined();

    const session = logIn('today');
    const { closeCamera } = await openCamera(5000);
    await closeCamera();
    await act(() => jest.advanceTimersByTimeAsync(10_000));
    expect(await reclaimCameraForm(session)).toBeUndefined();
    expect(['draft', null].flatMap(takeReclaimedPhotos)).toEqual([]);
  });
}

test('what is saved next waits for the draft', async () => {
  logIn('today');
  const order: string[] = [];
  const save = async () => {
    await new Promise((resolve) => setTimeout(resolve, 9000));
    order.push('draft');
    return 'draft';
  };
  const { result } = renderHook(() => useFormKeptForCamera(undefined, save));
  await Promise.all([
    result.current.aroundCamera(async () => photo),
    jest.advanceTimersByTimeAsync(4000),
  ]);
  const next = Promise.resolve(result.current.whenKept()).then(() => order.push('next'));
  await jest.advanceTimersByTimeAsync(6000);
  await next;
  expect(order).toEqual(process.env.EXPO_OS === 'android' ? ['draft', 'next'] : ['next']);
});
