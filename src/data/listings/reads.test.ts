import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { useAllCities } from '@/data/location/cities';
import { queryClient } from '@/data/query-client';
import { useCategories } from '@/data/taxonomy';
import { addListings } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import {
  cityCenterQueryOptions,
  useHasDrafts,
  useLastListingDefaults,
  useListing,
  useMyListings,
  useSellerListings,
} from './detail';
import { useSearchListings, useSearchResultCount, type SearchListingsFilters } from './search';

const backend = withLocalBackend();

const LISTINGS = /rest\/v1\/listings/;
const SEARCH = /rpc\/search_listings/;

let userId = '';
beforeEach(async () => {
  restoreNetwork();
  queryClient.clear();
  userId = (await signInAsNewPerson(backend.current)).id;
});

test('a read that fails is tried twice in all, and again when the person asks', async () => {
  const [id] = await addListings(userId);
  disturb(LISTINGS, 'cut', 2);
  const { result } = await openScreen(() => ({ ...useListing(id) }));
  await waitFor(() => expect(result.current.isError).toBe(true));
  expect(countSent(LISTINGS)).toBe(2);
  await press(() => result.current.refetch());
  await waitFor(() =>
    expect(result.current.data).toMatchObject({
      title: 'Silla',
      profiles: { id: userId },
      categories: { name_es: expect.any(String) },
      cities: { state_name: expect.any(String) },
    }),
  );
});

test('a seller’s other listings are six at most, those on sale first', async () => {
  const [viewed] = await addListings(userId, { count: 5 });
  await addListings(userId, { count: 3, status: 'sold' });
  await addListings(userId, { status: 'reserved' });
  const { result } = await openScreen(() => useSellerListings(userId, viewed).data);
  await waitFor(() => expect(result.current).toBeDefined());
  expect(result.current!.map(({ status }) => status)).toEqual([
    ...Array(4).fill('active'),
    ...Array(2).fill('sold'),
  ]);
  expect(result.current!.map(({ id }) => id)).not.toContain(viewed);
});

test('the next listing starts like the last one that wasn’t a draft', async () => {
  const useOwn = () => [useLastListingDefaults().data, useHasDrafts().data, useMyListings().data];
  await addListings(userId, { status: 'draft' });
  const { result } = await openScreen(useOwn);
  await waitFor(() => expect(result.current).toMatchObject([null, true, [{ status: 'draft' }]]));

  const [id] = await addListings(userId, { status: 'deleted' });
  await sql(
    `insert into listing_meetup_places (listing_id, provider, name, lat, lng, sort_order)
     values ($1, 'current', 'Second', 1, 1, 1), ($1, 'current', 'First', 1, 1, 0)`,
    id,
  );
  await press(() => queryClient.invalidateQueries());
  const meetup_places = [{ name: 'First' }, { name: 'Second' }];
  await waitFor(() =>
    expect(result.current).toMatchObject([{ meetup_places }, true, [{ status: 'draft' }]]),
  );

  disturb(/listing_meetup_places/, { status: 500 }, 2);
  const failed = () => queryClient.getQueryState(['last-listing-defaults', userId])?.status;
  await press(() => queryClient.invalidateQueries());
  await waitFor(() => expect(failed()).toBe('error'));
  expect(result.current[0]).toMatchObject({ meetup_places });
});

describe('search', () => {
  beforeAll(async () => {
    const { id } = await createAccount(backend.current);
    await addListings(id, { count: 45, title: 'Lámpara de pie' });
    await addListings(id, { count: 20, title: 'Tambor' });
  });

  const openResults = (filters: SearchListingsFilters) =>
    openScreen((current: SearchListingsFilters) => {
      const feed = useSearchListings(current);
      const prices = feed.data?.pages.flat().map(({ price_mxn }) => price_mxn);
      return { feed, prices, count: useSearchResultCount(current) };
    }, filters);

  test('comes in pages; one that fails loses nothing and is asked for again', async () => {
    const { result } = await openResults({ query: ' lampara ', sort: 'price_asc' });
    const more = () => press(() => result.current.feed.fetchNextPage());
    await waitFor(() => expect(result.current.count.data).toBe(45));
    expect(countSent(SEARCH)).toBe(1);

    disturb(SEARCH, 'cut', 2);
    await more();
    await waitFor(() => expect(result.current.feed.isFetchNextPageError).toBe(true));
    expect(result.current.prices).toHaveLength(20);
    await more();
    await more();
    await waitFor(() => expect(result.current.feed.hasNextPage).toBe(false));
    expect(result.current.prices).toEqual(Array.from({ length: 45 }, (_, at) => at + 1));
  });

  test('a refresh reads the first page alone, and ends quietly when it fails', async () => {
    const { result } = await openResults({ query: 'lampara' });
    await waitFor(() => expect(result.current.prices).toHaveLength(20));
    await press(() => result.current.feed.fetchNextPage());
    await waitFor(() => expect(result.current.prices).toHaveLength(40));

    disturb(SEARCH, 'cut', 2);
    expect(await press(() => result.current.feed.refetch())).toBeUndefined();
    expect(result.current.prices).toHaveLength(40);
    restoreNetwork();
    await press(() => result.current.feed.refetch());
    await waitFor(() => expect(result.current.prices).toHaveLength(20));
    expect(countSent(SEARCH)).toBe(1);
  });

  test('keeps the former results in view, without their count, while filters change', async () => {
    const { result, rerender } = await openResults({ query: 'tambor' });
    await waitFor(() => expect(result.current.count.data).toBe(20));
    expect(result.current.feed.hasNextPage).toBe(false);

    const answer = holdAnswers(SEARCH);
    rerender({ query: 'tambor', minPrice: 21 });
    expect(result.current.prices).toHaveLength(20);
    expect(result.current.count).toEqual({ data: undefined, isLoading: true });
    answer();
    await waitFor(() => expect(result.current.count).toEqual({ data: 0, isLoading: false }));
    expect(result.current.prices).toEqual([]);
  });
});

test('categories from the stored start page are shown, then replaced by whole ones', async () => {
  const stored = [{ id: 1, slug: 'servicios', name_es: 'Servicios', name_en: null }];
  queryClient.setQueryData(['categories'], stored);
  const answer = holdAnswers(/rest\/v1\/categories/);
  const { result } = await openScreen(() => useCategories().data);
  expect(result.current).toEqual(stored);
  answer();
  await waitFor(() =>
    expect(result.current).toContainEqual(expect.objectContaining({ kind: 'service' })),
  );
  await openScreen(() => useCategories().data);
  expect(countSent(/rest\/v1\/categories/)).toBe(1);
});

test('cities come whole or not at all, and a centre is asked for until it is known', async () => {
  const [all] = await sql<{ count: number }>('select count(*)::int from cities');
  disturb(/cities.*offset=1000/, { status: 500 }, 2);
  const { result } = await openScreen(() => ({ ...useAllCities() }));
  await waitFor(() => expect(result.current).toMatchObject({ isError: true, data: undefined }));
  await press(() => result.current.refetch());
  await waitFor(() =>
    expect(new Set(result.current.data?.map(({ id }) => id)).size).toBe(all!.count),
  );

  const center = (id: number) => press(() => queryClient.fetchQuery(cityCenterQueryOptions(id)));
  const { id } = result.current.data![0]!;
  disturb(/city_center/, 'cut');
  expect(await center(id)).toHaveProperty('message');
  expect([await center(id), await center(id)]).toMatchObject(
    Array(2).fill({ lat: expect.any(Number) }),
  );
  expect(countSent(/city_center/)).toBe(2);
  expect(await center(-1)).toMatchObject({ message: 'City center was not found' });
});
