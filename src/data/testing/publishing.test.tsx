import { useLocalBackend } from './local-backend';
import { disturb, restoreNetwork } from './network';

import { act, waitFor } from '@testing-library/react-native';

import { publicPhotoUrl, supabase } from '@/data/backend';
import { LISTING_FORM_DEFAULTS, toListingInput, toMeetupPlaceInputs } from '@/data/listings/form';
import {
  ListingKeptAsDraftError,
  useCreateListing,
  useSaveListing,
  useUpdateListing,
} from '@/data/listings/save';
import { saveListing } from '@/data/listings/save-listing';

import { createAccount, openScreen, signIn } from './people';
import { takePhoto } from './phone';
import { createUploads } from './uploads';

jest.mock('@/data/media/render-photo', () => jest.requireActual('./phone'));
jest.mock('@/data/backend/session-storage', () => ({ sessionStorage: undefined }));

const backend = useLocalBackend();
jest.setTimeout(60_000);

let userId = '';
let form: ReturnType<typeof toListingInput>;
const meetupPlaces = toMeetupPlaceInputs({
  offers_in_person: true,
  meetup_places: [
    { provider: 'google', placeId: 'p', name: 'Metro', address: null, lat: 19.4, lng: -99.1 },
  ],
});

beforeAll(async () => {
  const { id, email } = await createAccount(backend.current);
  userId = id;
  await signIn(backend.current, email);
  const { data: subcategory } = await supabase
    .from('subcategories')
    .select('id, category_id')
    .eq('is_selectable', true)
    .limit(1)
    .single();
  const { data: city } = await supabase.from('cities').select('id').limit(1).single();
  form = toListingInput({
    ...LISTING_FORM_DEFAULTS,
    title: 'Silla',
    price: '500',
    category_id: subcategory!.category_id,
    subcategory_id: subcategory!.id,
    condition: 'good',
    city_id: city!.id,
  });
});
afterEach(restoreNetwork);

const myListings = async () => {
  const { data } = await supabase
    .from('listings')
    .select('id, title, status, listing_photos(storage_path, sort_order)')
    .eq('seller_id', userId)
    .neq('status', 'deleted')
    .order('created_at', { ascending: false });
  return data!;
};

/** Whether every photo of the listing can still be fetched. */
const showsPhotos = async (paths: string[]) => {
  const answers = await Promise.all(paths.map((path) => fetch(publicPhotoUrl(path))));
  return answers.every(({ ok }) => ok);
};

const SAVE = /rpc\/save_listing/;

describe('publishing', () => {
  /** One visit of the form: each call is a press on the button, and answers how it went. */
  async function openForm() {
    const { result } = await openScreen(useCreateListing);
    const uploads = createUploads(userId);
    const photos = [takePhoto(), takePhoto()];
    return async () => {
      let outcome: unknown;
      await act(async () => {
        outcome = await result.current
          .mutateAsync({ input: form, meetupPlaces, photos, uploads })
          .catch((error: unknown) => error);
      });
      return outcome;
    };
  }
  beforeEach(async () => {
    await supabase.from('listings').update({ status: 'deleted' }).eq('seller_id', userId);
  });

  test('puts the listing up with its photos', async () => {
    const publish = await openForm();
    const outcome = await publish();
    const [listing, ...others] = await myListings();
    expect(outcome).toEqual({ listingId: listing!.id, activated: true });
    expect([listing!.status, others]).toEqual(['active', []]);
    expect(await showsPhotos(listing!.listing_photos.map((row) => row.storage_path))).toBe(true);
  });

  test('succeeds when only the answer is lost', async () => {
    const publish = await openForm();
    disturb(SAVE, 'answer-lost');
    expect(await publish()).toMatchObject({ activated: true });
    expect(await myListings()).toMatchObject([{ status: 'active', listing_photos: [{}, {}] }]);
  });

  test('keeps a draft when the server refuses', async () => {
    const publish = await openForm();
    disturb(SAVE, { status: 503 });
    expect(await publish()).toBeInstanceOf(ListingKeptAsDraftError);
    expect(await myListings()).toMatchObject([
      { title: 'Silla', status: 'draft', listing_photos: [{}, {}] },
    ]);
  });

  test('keeps a draft with the photos that arrived when an upload fails', async () => {
    const publish = await openForm();
    disturb(/storage.*upload/, 'cut');
    expect(await publish()).toMatchObject({
      reason: { message: expect.stringContaining('Network') },
    });
    expect(await myListings()).toMatchObject([
      { status: 'draft', listing_photos: [{ sort_order: 0 }] },
    ]);
  });

  test('never puts the same thing up twice, even if the network dies after the save', async () => {
    const publish = await openForm();
    disturb(SAVE, 'answer-lost');
    disturb(/rest\/v1/, 'cut', 20);
    expect(await publish()).toMatchObject({ message: expect.stringContaining('Network') });
    restoreNetwork();
    expect(await publish()).toMatchObject({ activated: true });
    const listings = await myListings();
    expect(listings).toMatchObject([{ status: 'active', listing_photos: [{}, {}] }]);
    expect(await showsPhotos(listings[0]!.listing_photos.map((row) => row.storage_path))).toBe(
      true,
    );
  });
});

describe('editing a listing with two photos', () => {
  let listingId = '';
  let stored: { storage_path: string; sort_order: number }[] = [];

  beforeEach(async () => {
    const uploads = createUploads(userId);
    listingId = await uploads.ensureDraftListing();
    const photos = await uploads.settle([takePhoto(), takePhoto()]);
    await saveListing({ listingId, input: form, meetupPlaces, photos, activate: true });
    stored = photos;
  });

  /** Replaces the second photo by two new ones and answers how saving went. */
  async function edit() {
    const { result } = await openScreen(useSaveListing);
    const [kept] = stored.map(({ storage_path: storagePath }) => ({ ...takePhoto(), storagePath }));
    let outcome: unknown;
    await act(async () => {
      outcome = await result.current
        .mutateAsync({
          listingId,
          input: { ...form, title: 'Silla azul' },
          meetupPlaces,
          photos: [kept!, takePhoto(), takePhoto()],
          originalPhotos: stored,
        })
        .catch((error: unknown) => error);
    });
    return outcome;
  }
  const readListing = async () => (await myListings()).find(({ id }) => id === listingId)!;

  test('stores the new photos and deletes the one taken out', async () => {
    expect(await edit()).toBeUndefined();
    const { title, listing_photos } = await readListing();
    expect([title, listing_photos.length]).toEqual(['Silla azul', 3]);
    await waitFor(async () =>
      expect((await fetch(publicPhotoUrl(stored[1]!.storage_path))).ok).toBe(false),
    );
    expect(await showsPhotos(listing_photos.map((row) => row.storage_path))).toBe(true);
  });

  test('loses no photo when only the answer is lost', async () => {
    disturb(SAVE, 'answer-lost');
    expect(await edit()).toMatchObject({ message: expect.stringContaining('Network') });
    const { listing_photos } = await readListing();
    expect(listing_photos).toHaveLength(3);
    expect(await showsPhotos(listing_photos.map((row) => row.storage_path))).toBe(true);
  });

  test('stays as it was when an upload fails', async () => {
    disturb(/storage.*upload/, { delayMs: 50 });
    disturb(/storage.*upload/, { status: 500 });
    expect(await edit()).toMatchObject({ message: 'photo upload failed: 500' });
    const { title, listing_photos } = await readListing();
    expect([title, listing_photos.length]).toEqual(['Silla', 2]);
    expect(await showsPhotos(listing_photos.map((row) => row.storage_path))).toBe(true);
  });
});

test('nobody deletes somebody else’s listing, and is not told so', async () => {
  const uploads = createUploads(userId);
  const listingId = await uploads.ensureDraftListing();
  const { email } = await createAccount(backend.current);
  await signIn(backend.current, email);
  const { result } = await openScreen(useUpdateListing);
  await act(async () => {
    const patch = { id: listingId, patch: { status: 'deleted' } };
    await expect(result.current.mutateAsync(patch)).rejects.toBeTruthy();
  });
});
