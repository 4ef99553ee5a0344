import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, renderHook, waitFor } from '@testing-library/react-native';
import { StrictMode } from 'react';

import { useMyDrafts } from '@/data/listings/detail';
import {
  ListingKeptAsDraftError,
  UnansweredSaveError,
  useCreateListing,
} from '@/data/listings/save';
import type { LocalImage } from '@/data/media/local-image';
import { queryClient } from '@/data/query-client';
import { listingKeys, myListingKeys } from '@/data/query-keys';
import { completeListing, listingsOf, storedFiles } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import { useListingUploads } from './useListingUploads';

const backend = withLocalBackend();

const INSERT = /rest\/v1\/listings\?select=id$/;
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
      const { activate, title = 'Silla' } = change ?? {};
      const input = { ...listing.input, title, ...(activate === false && { draft_values: null }) };
      return press(() => create.mutateAsync({ ...listing, input, photos, uploads, activate }));
    },
  };
}

/** A form whose first attempt left a draft with one of its two photos. */
async function openKeptDraft() {
  const form = await openForm();
  const photos = takePhotos(2);
  form.choose(photos.slice(0, 1));
  await form.uploadsEnd();
  disturb(PUT, 'cut', 3);
  await form.submit(photos);
  return { form, photos };
}

function loseNetworkAfterSave() {
  disturb(SAVE, 'answer-lost');
  disturb(/./, 'cut', Infinity);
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
    ['its draft row is being made', INSERT],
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

describe('leaving', () => {
  const expectNothing = async () => {
    await waitFor(() => expect(countSent(/delete_unpublished_listing/)).toBe(1));
    await waitFor(async () => expect(await listingsOf(sellerId)).toEqual([]));
    await expectFiles([]);
  };

  test.each([
    ['a photo that was added and removed', () => {}],
    ['a draft row whose answer was lost', () => disturb(INSERT, 'answer-lost')],
  ])('deletes the row of %s', async (_, arrange) => {
    const form = await openForm();
    arrange();
    form.choose(takePhotos(1));
    await form.uploadsEnd();
    form.choose([]);
    expect(await listingsOf(sellerId)).toHaveLength(1);
    await act(() => queryClient.refetchQueries({ queryKey: myListingKeys.all }));
    expect(queryClient.getQueryData(myListingKeys.drafts(sellerId))).toEqual([]);
    form.unmount();
    await expectNothing();
  });

  test.each([
    ['active', true],
    ['draft', false],
  ])('while a save waits for its photos still ends as %s, whole', async (status, activate) => {
    const form = await openForm();
    const photos = takePhotos(5);
    const { uploads, create } = form.result.current;
    const answer = holdAnswers(PUT, 3);
    form.choose(photos);
    const listing = await completeListing();
    const saving = create.mutateAsync({ ...listing, photos, uploads, activate });
    await waitFor(() => expect(countSent(PUT)).toBe(3));
    form.choose([]);
    form.unmount();
    answer();
    expect(await press(() => saving)).toMatchObject({ activated: activate });
    await expectOnlyListing(status, 5);
  });
});

test('effects that run twice leave the uploads usable', async () => {
  const { result } = renderHook(useListingUploads, { wrapper: StrictMode });
  await act(async () => {});
  act(() => result.current.enqueue(takePhotos(1)));
  expect(result.current.progress.total).toBe(1);
  await waitFor(() => expect(result.current.progress.active).toBe(false));
});

describe('publishing', () => {
  test('makes no second row when the answer about the first was lost', async () => {
    const form = await openForm();
    const photos = takePhotos(2);
    disturb(INSERT, 'answer-lost');
    form.choose(photos);
    await form.uploadsEnd();
    expect(form.statuses()).toEqual(['done', 'done']);
    expect(await form.submit(photos)).toMatchObject({ activated: true });
    await expectOnlyListing('active', 2);
  });

  test.each([
    ['active', 'before', 2],
    ['draft', 'before', 2],
    ['active', 'after', 0],
  ])('makes the row of an %s one anew that was swept up %s its photos', async (status, _, kept) => {
    const form = await openForm();
    const photos = takePhotos(2);
    form.choose(photos);
    await form.uploadsEnd();
    await sql('delete from listings where seller_id = $1', sellerId);
    const chosen = [...photos.slice(0, kept), ...takePhotos(2 - kept)];
    form.choose(chosen);
    await form.uploadsEnd();
    const activate = status === 'active';
    expect(await form.submit(chosen, { activate })).toMatchObject({ activated: activate });
    await expectOnlyListing(status, 2);
  });

  test('a listing that went live unseen is known to be, and takes no draft', async () => {
    const form = await openForm();
    const photos = takePhotos(1);
    form.choose(photos);
    await form.uploadsEnd();
    loseNetworkAfterSave();
    const failure = await form.submit(photos);
    expect(failure).toBeInstanceOf(UnansweredSaveError);
    restoreNetwork();
    expect(await (failure as UnansweredSaveError).outcome).toMatchObject({ activated: true });
    expect(await form.submit(photos, { activate: false })).toMatchObject({
      message: 'listing_is_not_draft',
    });
    await expectOnlyListing('active', 1);
  });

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

  test('succeeds when only the answer is lost, and the first question about it', async () => {
    const form = await openForm();
    disturb(SAVE, 'answer-lost');
    disturb(/last_save_id/, 'cut');
    expect(await form.submit(takePhotos(2))).toMatchObject({ activated: true });
    await expectOnlyListing('active', 2);
  });

  test('never puts the same thing up twice, even if the network dies after the save', async () => {
    const form = await openForm();
    const photos = takePhotos(2);
    form.choose(photos);
    await form.uploadsEnd();
    loseNetworkAfterSave();
    expect(await form.submit(photos)).toBeInstanceOf(UnansweredSaveError);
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

    expect(await form.submit([first!, second!])).toMatchObject({ activated: true });
    await expectOnlyListing('active', 2);
  });

  test.each([
    ['lacks a photo', 2, () => disturb(PUT, 'cut', 3)],
    ['was saved unseen', 1, loseNetworkAfterSave],
  ])('a draft that %s outlasts what its form gives up', async (_, count, loseSomething) => {
    const form = await openForm();
    const photos = takePhotos(2);
    form.choose(photos.slice(0, 1));
    await form.uploadsEnd();
    loseSomething();
    await form.submit(photos.slice(0, count), { activate: count > 1 });
    restoreNetwork();
    disturb(SAVE, { status: 500 });
    await form.submit(photos, { activate: false });
    await expectOnlyListing('draft', 1);
    form.choose(photos);
    await form.uploadsEnd();
    form.unmount();
    await waitFor(() => expect(countSent(/delete_unpublished_listing/)).toBe(2));
    await expectOnlyListing('draft', 1);
  });

  test('a draft that another device has taken a photo out of is posted by the next attempt', async () => {
    const { form, photos } = await openKeptDraft();
    await sql(
      `with photo as (
         delete from listing_photos where strpos(storage_path, $1) > 0 returning storage_path
       )
       insert into private.discarded_media (path) select storage_path from photo`,
      sellerId,
    );
    expect(await form.submit(photos)).toMatchObject({ message: 'invalid_input' });
    expect(await form.submit(photos)).toMatchObject({ activated: true });
    await expectOnlyListing('active', 2);
  });

  test('a form whose kept draft was deleted meanwhile still posts', async () => {
    const { form, photos } = await openKeptDraft();
    await sql("update listings set status = 'deleted' where seller_id = $1", sellerId);
    await form.submit(photos);
    expect(await form.submit(photos)).toMatchObject({ activated: true });
    const left = (await listingsOf(sellerId)).filter(({ status }) => status !== 'deleted');
    expect(left).toMatchObject([{ status: 'active', paths: { length: 2 } }]);
  });

  test('a listing that is deleted while its save waits for an answer isn’t posted again', async () => {
    const { uploads, create } = (await openForm()).result.current;
    const listing = await completeListing();
    disturb(SAVE, 'answer-lost');
    disturb(/last_save_id/, 'cut');
    const saving = create.mutateAsync({ ...listing, photos: takePhotos(1), uploads });
    await waitFor(() => expect(countSent(/last_save_id/)).toBe(1));
    await sql("update listings set status = 'deleted' where seller_id = $1", sellerId);
    await press(() => saving);
    expect(await listingsOf(sellerId)).toMatchObject([{ status: 'deleted' }]);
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
