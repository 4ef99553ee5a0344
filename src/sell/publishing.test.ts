import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, waitFor } from '@testing-library/react-native';

import { useMyDrafts } from '@/data/listings/detail';
import { ListingKeptAsDraftError, useCreateListing } from '@/data/listings/save';
import type { LocalImage } from '@/data/media/local-image';
import { queryClient } from '@/data/query-client';
import { listingKeys } from '@/data/query-keys';
import { completeListing, listingsOf, storedFiles } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import { useListingUploads } from './useListingUploads';

const backend = withLocalBackend();

const SAVE = /rpc\/save_listing/;
const SIGN = /sign-photo-upload/;
const PUT = /storage.*upload/;

let sellerId = '';
beforeEach(async () => {
  restoreNetwork();
  sellerId = (await signInAsNewPerson(backend.current)).id;
});

/** One visit of the new-listing screen. */
async function openForm() {
  const listing = await completeListing();
  const { result, unmount } = await openScreen(() => ({
    uploads: useListingUploads(),
    create: useCreateListing(),
    drafts: useMyDrafts().data,
  }));
  const statuses = () => Object.values(result.current.uploads.progress.statuses);
  return {
    result,
    unmount,
    statuses,
    choose: (photos: LocalImage[]) => act(() => result.current.uploads.enqueue(photos)),
    uploadsEnd: () => waitFor(() => expect(result.current.uploads.progress.active).toBe(false)),
    submit(photos: LocalImage[], change?: { activate?: boolean; title?: string }) {
      const { uploads, create } = result.current;
      const input = { ...listing.input, title: change?.title ?? 'Silla' };
      const { activate } = change ?? {};
      return press(() => create.mutateAsync({ ...listing, input, photos, uploads, activate }));
    },
  };
}

const takePhotos = (count: number) => Array.from({ length: count }, takePhoto);

const expectFiles = (paths: string[]) =>
  waitFor(async () => expect(await storedFiles(sellerId)).toEqual([...paths].sort()));

/** The seller has this one listing, and storage holds its photos and nothing else. */
async function expectOnlyListing(status: string, photoCount: number) {
  const listings = await listingsOf(sellerId);
  expect(listings).toMatchObject([{ status, title: 'Silla', paths: { length: photoCount } }]);
  await expectFiles(listings[0]!.paths);
  return listings[0]!;
}

describe('while the form is being filled in', () => {
  test('six photos go up three at a time, under one draft', async () => {
    const form = await openForm();
    const photos = takePhotos(7);
    const answer = holdAnswers(PUT, 3);
    form.choose(photos);
    await waitFor(() => expect(countSent(PUT)).toBe(3));
    expect(form.statuses()).toEqual([...Array(3).fill('uploading'), ...Array(3).fill('queued')]);
    const { progress } = form.result.current.uploads;
    form.choose([photos[1]!, photos[0]!, ...photos.slice(2)]);
    expect(form.result.current.uploads.progress).toBe(progress);

    answer();
    await form.uploadsEnd();
    expect(form.result.current.uploads.progress).toMatchObject({ done: 6, total: 6 });
    expect(await listingsOf(sellerId)).toMatchObject([{ status: 'draft' }]);
    expect(await storedFiles(sellerId)).toHaveLength(6);
  });

  test('a photo that is taken out leaves no file, however far it had got', async () => {
    const form = await openForm();
    const [done, kept, sending, putBack, waiting] = takePhotos(5);
    form.choose([done!]);
    await form.uploadsEnd();
    const answer = holdAnswers(PUT, 3);
    form.choose([done!, kept!, sending!, putBack!, waiting!]);
    await waitFor(() => expect(countSent(PUT)).toBe(4));
    form.choose([kept!]);
    form.choose([kept!, putBack!]);
    answer();

    await form.submit([kept!, putBack!]);
    await expectOnlyListing('active', 2);
    expect(countSent(PUT)).toBe(5);
  });

  test('an upload is tried three times', async () => {
    const form = await openForm();
    const photos = takePhotos(2);
    disturb(PUT, 'answer-lost');
    disturb(PUT, { status: 500 });
    form.choose(photos.slice(0, 1));
    await form.uploadsEnd();
    disturb(SIGN, 'cut', 3);
    form.choose(photos);
    await form.uploadsEnd();
    expect([form.statuses(), countSent(SIGN)]).toEqual([['done', 'failed'], 6]);
    await expectFiles(form.result.current.uploads.uploadedRows(photos).map((r) => r.storage_path));
  });

  test.each([
    ['its draft row is being made', /rest\/v1\/listings\?select=id$/],
    ['its photos are on their way', PUT],
  ])('a listing that is given up while %s leaves nothing', async (_, slow) => {
    const form = await openForm();
    const answer = holdAnswers(slow);
    form.choose(takePhotos(2));
    await waitFor(() => expect(countSent(slow)).toBeGreaterThan(0));
    act(() => form.result.current.uploads.discard());
    answer();
    await waitFor(() => expect(countSent(/delete_unpublished_listing/)).toBe(1));
    await waitFor(async () => expect(await listingsOf(sellerId)).toEqual([]));
    await expectFiles([]);
  });
});

describe('publishing', () => {
  test('puts the listing up with its photos in order, ready to be opened', async () => {
    const form = await openForm();
    const photos = takePhotos(2);
    form.choose(photos);
    await form.uploadsEnd();
    const rows = form.result.current.uploads.uploadedRows(photos);
    const outcome = await form.submit([photos[1]!, photos[0]!]);
    form.unmount();

    const { id, paths } = await expectOnlyListing('active', 2);
    expect(outcome).toEqual({ listingId: id, activated: true });
    expect(paths).toEqual([rows[1]!.storage_path, rows[0]!.storage_path]);
    await waitFor(() =>
      expect(queryClient.getQueryData(listingKeys.detail(id))).toMatchObject({
        listing_photos: [{ width: 1600, height: 1200 }, {}],
      }),
    );
  });

  test('succeeds when only the answer is lost', async () => {
    const form = await openForm();
    disturb(SAVE, 'answer-lost');
    expect(await form.submit(takePhotos(2))).toMatchObject({ activated: true });
    await expectOnlyListing('active', 2);
  });

  test('never puts the same thing up twice, even if the network dies after the save', async () => {
    const form = await openForm();
    const photos = takePhotos(2);
    form.choose(photos);
    await form.uploadsEnd();
    disturb(SAVE, 'answer-lost');
    disturb(/./, 'cut', Infinity);
    expect(await form.submit(photos)).toMatchObject({ message: expect.stringMatching(/Network/) });
    restoreNetwork();
    expect(await form.submit(photos)).toMatchObject({ activated: true });
    await expectOnlyListing('active', 2);
  });

  test('keeps a draft, and shows it among the drafts, when the server refuses', async () => {
    const form = await openForm();
    await waitFor(() => expect(form.result.current.drafts).toEqual([]));
    disturb(SAVE, { status: 503 });
    expect(await form.submit(takePhotos(2))).toBeInstanceOf(ListingKeptAsDraftError);
    await expectOnlyListing('draft', 2);
    await waitFor(() => expect(form.result.current.drafts).toMatchObject([{ title: 'Silla' }]));
  });

  test('keeps a draft with the photos that arrived when the network dies between two', async () => {
    const form = await openForm();
    const [first, second] = takePhotos(2);
    form.choose([second!]);
    await form.uploadsEnd();
    disturb(PUT, 'cut', 3);
    expect(await form.submit([first!, second!])).toMatchObject({
      name: 'ListingKeptAsDraftError',
      reason: { message: 'Network request failed' },
    });
    await expectOnlyListing('draft', 1);
    const positions = 'select sort_order from listing_photos where strpos(storage_path, $1) > 0';
    expect(await sql(positions, sellerId)).toEqual([{ sort_order: 0 }]);
  });

  test.each([
    ['no photo arrives', PUT, [500, 500, 500], true, 'photo upload failed: 500'],
    ['not even a draft can be kept', SAVE, [500, 502], true, 'refused with 500'],
    ['a draft can’t be saved', SAVE, [500], false, 'refused with 500'],
  ])('leaves nothing when %s, and starts over', async (_, address, statuses, activate, message) => {
    const form = await openForm();
    const photos = takePhotos(1);
    for (const status of statuses) {
      disturb(address, { status, body: { message: `refused with ${status}` } });
    }
    const failure = await form.submit(photos, { activate });
    expect(failure).toMatchObject({ message });
    expect(failure).not.toBeInstanceOf(ListingKeptAsDraftError);
    expect(await listingsOf(sellerId)).toEqual([]);
    await expectFiles([]);

    expect(await form.submit(photos, { activate })).toMatchObject({ activated: activate });
    await expectOnlyListing(activate ? 'active' : 'draft', 1);
  });

  test('a title of spaces is not published', async () => {
    const form = await openForm();
    expect(await form.submit(takePhotos(1), { title: '' })).toBeInstanceOf(ListingKeptAsDraftError);
    expect(await listingsOf(sellerId)).toMatchObject([{ status: 'draft' }]);
  });
});
