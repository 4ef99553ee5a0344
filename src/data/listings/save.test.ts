import { withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import type { LocalImage } from '@/data/media/local-image';
import { addListings, completeListing, listingsOf, storedFiles } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import { useListing, useMyListings } from './detail';
import { bumpAvailableAt, useBumpListing, useSaveListing, useUpdateListing } from './save';

const backend = withLocalBackend();

const PUT = /storage.*upload/;

let sellerId = '';
let listingId = '';
beforeEach(async () => {
  restoreNetwork();
  sellerId = (await signInAsNewPerson(backend.current)).id;
  listingId = (await addListings(sellerId))[0]!;
});

const readListing = async () => (await listingsOf(sellerId))[0]!;

describe('editing a listing with two photos', () => {
  let before: string[] = [];
  const storedPhoto = (storagePath: string) => ({ uri: '', width: 0, height: 0, storagePath });

  async function openEditor() {
    const listing = await completeListing();
    const { result } = await openScreen(() => ({
      save: useSaveListing(),
      shown: useListing(listingId).data,
    }));
    const onPhotoUploaded = jest.fn();
    const save = (title: string, photos: LocalImage[]) =>
      result.current.save.mutateAsync({
        listingId,
        photos,
        complete: async (stored) => ({
          ...listing,
          input: { ...listing.input, title },
          photos: stored,
        }),
        originalPhotos: before.map((storage_path) => ({ storage_path })),
        onPhotoUploaded,
      });
    return { result, save, onPhotoUploaded };
  }

  beforeEach(async () => {
    before = [];
    const { save } = await openEditor();
    await press(() => save('Silla', [takePhoto(), takePhoto()]));
    before = (await readListing()).paths;
    restoreNetwork();
  });

  async function expectListing(title: string, photoCount: number) {
    const { paths, ...listing } = await readListing();
    expect([listing.title, paths.length]).toEqual([title, photoCount]);
    await waitFor(async () => expect(await storedFiles(sellerId)).toEqual([...paths].sort()));
  }

  test('stores six photos, three at a time, and deletes the one taken out', async () => {
    const { result, save, onPhotoUploaded } = await openEditor();
    const answer = holdAnswers(PUT, 3);
    const photos = [takePhoto(), storedPhoto(before[0]!), ...Array.from({ length: 5 }, takePhoto)];
    const saving = save('Silla azul', photos);
    await waitFor(() => expect(countSent(PUT)).toBe(3));
    expect(countSent(/sign-photo-upload/)).toBe(3);
    answer();
    expect(await press(() => saving)).toBeUndefined();

    expect(onPhotoUploaded.mock.calls.map(([count]) => count)).toEqual([1, 2, 3, 4, 5]);
    await expectListing('Silla azul', 6);
    await waitFor(() => expect(result.current.shown?.title).toBe('Silla azul'));
    expect(result.current.shown?.listing_photos).toContainEqual(
      expect.objectContaining({ storage_path: before[0], sort_order: 1, width: null }),
    );
  });

  test('succeeds when only the answer is lost', async () => {
    const { save } = await openEditor();
    const photos = [storedPhoto(before[0]!), takePhoto(), takePhoto()];
    disturb(/rpc\/save_listing/, 'answer-lost');
    expect(await press(() => save('Silla azul', photos))).toBeUndefined();
    await expectListing('Silla azul', 3);
  });

  test.each([
    ['an upload', PUT, 'photo upload failed: 500'],
    ['the save', /rpc\/save_listing/, 'unavailable'],
  ])('stays as it was when %s fails', async (_, address, message) => {
    const { save } = await openEditor();
    disturb(address, { status: 500 });
    const photos = [storedPhoto(before[0]!), takePhoto(), takePhoto()];
    expect(await press(() => save('Silla azul', photos))).toMatchObject({ message });
    await expectListing('Silla', 2);
  });
});

test('a deleted listing leaves the seller’s list; a stranger’s attempt fails', async () => {
  const remove = { id: listingId, patch: { status: 'deleted' } };
  const { result } = await openScreen(() => ({
    update: useUpdateListing(),
    mine: useMyListings().data,
  }));
  await waitFor(() => expect(result.current.mine).toHaveLength(1));
  disturb(/rest\/v1\/listings/, 'answer-lost');
  expect(await press(() => result.current.update.mutateAsync(remove))).toEqual({ id: listingId });
  await waitFor(() => expect(result.current.mine).toEqual([]));

  const others = [
    ...(await addListings(sellerId)),
    ...(await addListings(sellerId, { status: 'draft' })),
  ];
  await signInAsNewPerson(backend.current);
  for (const id of others) {
    const outcome = await press(() => result.current.update.mutateAsync({ ...remove, id }));
    expect(outcome).toHaveProperty('code');
  }
});

test('a listing is bumped once a day', async () => {
  const { result } = await openScreen(() => ({
    bump: useBumpListing(),
    mine: useMyListings().data,
  }));
  const bump = () => press(() => result.current.bump.mutateAsync(listingId));
  await waitFor(() => expect(result.current.mine).toMatchObject([{ bumped_at: null }]));
  disturb(/rpc\/bump_listing/, 'answer-lost');
  expect(await bump()).toBeUndefined();
  await waitFor(() => expect(bumpAvailableAt(result.current.mine?.[0]?.bumped_at)).not.toBeNull());
  expect(await bump()).toMatchObject({ message: 'bump_too_soon' });
  expect(bumpAvailableAt(new Date(Date.now() - 25 * 3_600_000).toISOString())).toBeNull();
});
