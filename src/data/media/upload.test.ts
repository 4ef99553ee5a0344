import { withLocalBackend } from '@/data/testing/local-backend';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { waitFor } from '@testing-library/react-native';

import { publicPhotoUrl, supabase } from '@/data/backend';
import { addListings, storedFiles } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { openScreen, signInAsNewPerson } from '@/data/testing/people';
import * as phone from '@/data/testing/phone';

import { deleteMediaObjects, flushPendingMediaCleanup } from './delete';
import {
  prepareListingPhotoForAnalysis,
  uploadAvatar,
  uploadChatImage,
  uploadListingPhoto,
  uploadProfileBackground,
} from './upload';

const backend = withLocalBackend();
const { takePhoto } = phone;

const PUT = /storage.*upload/;
const DELETE = /delete-media/;
const QUEUE_KEY = 'brivola:pending-media-cleanup';

const queuedPaths = async () =>
  JSON.parse((await AsyncStorage.getItem(QUEUE_KEY))!).map(({ path }: { path: string }) => path);

let userId = '';
beforeEach(async () => {
  restoreNetwork();
  await AsyncStorage.removeItem(QUEUE_KEY);
  userId = (await signInAsNewPerson(backend.current)).id;
});

describe('uploads', () => {
  test('a photo is stored as a JPEG that may be cached for good', async () => {
    const [listingId] = await addListings(userId);
    const { path, ...size } = await uploadListingPhoto(takePhoto(), listingId!);
    const { headers } = await fetch(publicPhotoUrl(path));
    expect(size).toEqual({ width: 1600, height: 1200 });
    expect(headers.get('content-type')).toBe('image/jpeg');
    expect(headers.get('cache-control')).toContain('max-age=31536000');
  });

  test.each([
    [uploadAvatar, { status: 500 }, 'avatar upload failed: 500'],
    [uploadProfileBackground, { status: 403 }, 'profile background upload failed: 403'],
    [uploadAvatar, 'answer-lost' as const, 'Network request failed'],
  ])('a failed one has left no file when its error arrives (%#)', async (upload, fault, error) => {
    disturb(PUT, fault);
    await expect(upload(takePhoto())).rejects.toThrow(error);
    expect([countSent(DELETE), await storedFiles(userId)]).toEqual([1, []]);
  });

  test('a chat image is kept out of public sight, and a failed one is deleted there', async () => {
    const [p_listing_id] = (await addListings(userId)) as [string];
    const buyer = await signInAsNewPerson(backend.current);
    const { data: chatId } = await supabase.rpc('get_or_create_conversation', { p_listing_id });
    disturb(PUT, 'answer-lost');
    await expect(uploadChatImage(takePhoto(), chatId!)).rejects.toThrow('Network');
    const { path, ...size } = await uploadChatImage(takePhoto(), chatId!);
    expect(size).toEqual({ width: 1280, height: 960, sizeBytes: expect.any(Number) });
    expect(await storedFiles(buyer.id)).toEqual([path]);
    expect((await fetch(publicPhotoUrl(path))).ok).toBe(false);
  });

  test('nothing is sent for somebody else’s listing', async () => {
    const [listingId] = await addListings(userId);
    await signInAsNewPerson(backend.current);
    await expect(uploadListingPhoto(takePhoto(), listingId!)).rejects.toBeTruthy();
    expect([countSent(PUT), countSent(DELETE)]).toEqual([0, 0]);
  });

  test('an avatar that is too large is tried at a lower quality, then refused', async () => {
    const weighing = (bytes: Record<number, number>) =>
      jest.spyOn(phone, 'renderPhoto').mockResolvedValueOnce({
        encode: async (quality) => {
          const body = new Uint8Array(bytes[quality]!);
          body.set([0xff, 0xd8, 0xff]);
          return { body, size: body.length, width: 512, height: 512 };
        },
        encodeAsBase64: jest.fn(),
        release: jest.fn(),
      });
    weighing({ 0.8: 1_048_577, 0.62: 1000 });
    const path = await uploadAvatar(takePhoto());
    expect((await (await fetch(publicPhotoUrl(path))).arrayBuffer()).byteLength).toBe(1000);
    weighing({ 0.8: 2_000_000, 0.62: 1_048_577 });
    await expect(uploadAvatar(takePhoto())).rejects.toThrow('avatar_image_too_large');
  });

  test('the copy for analysis is made once for each of the latest six photos', async () => {
    const render = jest.spyOn(phone, 'renderPhoto').mockClear();
    const [first, ...others] = Array.from({ length: 7 }, takePhoto);
    render.mockRejectedValueOnce(new Error('unreadable'));
    await expect(prepareListingPhotoForAnalysis(first!)).rejects.toThrow('unreadable');
    await Promise.all([first!, first!, ...others, others[0]!].map(prepareListingPhotoForAnalysis));
    expect(render).toHaveBeenCalledTimes(8);
    await prepareListingPhotoForAnalysis(first!);
    expect(render).toHaveBeenCalledTimes(9);
  });
});

describe('deletions', () => {
  const ownPaths = (count: number) =>
    Array.from(
      { length: count },
      (_, at) => `avatar/${userId}/00000000-0000-4000-8000-${String(at).padStart(12, '0')}.jpg`,
    );

  test('go in twenties, and those that fail are remembered once', async () => {
    const paths = ownPaths(45);
    await deleteMediaObjects('listing', ['']);
    disturb(DELETE, { delayMs: 0 });
    disturb(DELETE, { status: 200, body: { ok: 'yes' } });
    await deleteMediaObjects('listing', [...paths, '', ...paths]);
    expect(countSent(DELETE)).toBe(3);
    disturb(DELETE, 'cut');
    await deleteMediaObjects('listing', [paths[25]!]);
    expect(await queuedPaths()).toEqual(paths.slice(20, 40));
  });

  test('what fails while others are being tried again is not forgotten', async () => {
    const [first, second, third, fourth] = ownPaths(4) as [string, string, string, string];
    disturb(DELETE, 'cut');
    await deleteMediaObjects('listing', [first, second]);
    const answer = holdAnswers(DELETE);
    disturb(DELETE, 'cut', 3);
    const flush = flushPendingMediaCleanup();
    await waitFor(() => expect(countSent(DELETE)).toBe(2));
    await Promise.all([third, fourth].map((path) => deleteMediaObjects('listing', [path])));
    answer();
    await flush;
    expect(await queuedPaths()).toEqual([second, third, fourth]);
  });

  test('a file stranded by a dead network goes at the next start, but not by a stranger', async () => {
    disturb(PUT, 'answer-lost');
    disturb(DELETE, 'cut');
    await expect(uploadAvatar(takePhoto())).rejects.toThrow('Network');
    const stranded = await storedFiles(userId);
    expect([stranded.length, await queuedPaths()]).toEqual([1, stranded]);

    await openScreen(() => undefined);
    await waitFor(async () => expect(await queuedPaths()).toEqual([]));
    expect(await storedFiles(userId)).toEqual([]);

    const path = await uploadAvatar(takePhoto());
    await signInAsNewPerson(backend.current);
    await deleteMediaObjects('listing', [path]);
    await flushPendingMediaCleanup();
    expect([await queuedPaths(), await storedFiles(userId)]).toEqual([[path], [path]]);
  });

  test('a list that can’t be read stays as it is', async () => {
    await AsyncStorage.setItem(QUEUE_KEY, '[{');
    disturb(DELETE, 'cut');
    await deleteMediaObjects('listing', ownPaths(1));
    await flushPendingMediaCleanup();
    expect(await AsyncStorage.getItem(QUEUE_KEY)).toBe('[{');
  });
});
