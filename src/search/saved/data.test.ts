import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, waitFor } from '@testing-library/react-native';

import { useSearchListings } from '@/data/listings/search';
import { DEFAULT_LOCATION } from '@/data/location/active-location';
import { ALL_SEARCH_AREA, searchAreaParams } from '@/data/location/search-area';
import { queryClient } from '@/data/query-client';
import { addListings } from '@/data/testing/listings';
import { disturb, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import { initialSearchFilters, NO_TAXONOMY, numericPriceBounds } from '../filters';
import {
  useCreateSavedSearch,
  useDeleteSavedSearch,
  useSavedSearches,
  useUpdateSavedSearch,
} from './data';
import {
  savedSearchErrorKey,
  savedSearchFingerprint,
  savedSearchHrefParams,
  savedSearchInputFromFilters,
  savedSearchRowFingerprint,
  searchAreaFromParams,
  type SavableSearch,
} from './model';

const backend = withLocalBackend();
const TABLE = /saved_searches/;
const EVERYTHING: SavableSearch = {
  ...NO_TAXONOMY,
  query: '',
  minPrice: null,
  maxPrice: null,
  area: ALL_SEARCH_AREA,
};

const inputOf = (search: SavableSearch, label = 'Mía') =>
  savedSearchInputFromFilters({ ...search, label, notify: true, location: DEFAULT_LOCATION });

let me = '';
beforeEach(async () => {
  restoreNetwork();
  queryClient.clear();
  me = (await signInAsNewPerson(backend.current)).id;
});

async function openSavedSearches() {
  const { result } = await openScreen(() => ({
    rows: useSavedSearches().data,
    create: useCreateSavedSearch().mutateAsync,
    update: useUpdateSavedSearch().mutateAsync,
    remove: useDeleteSavedSearch().mutateAsync,
  }));
  async function save(search = EVERYTHING, label?: string) {
    const saved = (await press(() => result.current.create(inputOf(search, label)))) as {
      id?: string;
    };
    await waitFor(() => expect(result.current.rows?.[0]?.id).toBe(saved.id));
    return result.current.rows![0]!;
  }
  return { result, save };
}

test('a label is cut without halving an emoji, and the twenty-first search is refused', async () => {
  const { result, save } = await openSavedSearches();
  expect((await save(EVERYTHING, ` ${'a'.repeat(59)}🚲`)).label).toBe('a'.repeat(59));

  await sql(
    `insert into saved_searches (user_id, label, notify) select $1, 'x', false from generate_series(1, 19)`,
    me,
  );
  const refusal = await press(() => result.current.create(inputOf(EVERYTHING)));
  expect(savedSearchErrorKey(refusal)).toBe('search.saved.limitReached');
});

test('the last of two quick taps stays, and a refused deletion brings the row back', async () => {
  const { result, save } = await openSavedSearches();
  const { id } = await save();
  disturb(TABLE, { delayMs: 200 });
  await press(() =>
    Promise.all([false, true].map((notify) => result.current.update({ id, notify }))),
  );
  expect(await sql('select notify from saved_searches where id = $1', id)).toEqual([
    { notify: true },
  ]);
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));

  disturb(TABLE, { status: 500 }, 3);
  await press(() => result.current.remove(id));
  await waitFor(() => expect(result.current.rows).toMatchObject([{ id }]));
});

test('a saved search reopens as it was, and its alert is for exactly the listings that it shows', async () => {
  const seller = (await createAccount(backend.current)).id;
  const [jalisco] = await sql<{ id: number }>(`select id from cities where name = 'Guadalajara'`);
  const listings = [
    ['Bicicleta 100% nueva', 0, 'Ciudad de México', 1],
    ['Sillón de piel', 900, 'Coyoacán', 2],
    ['Bici_cleta', 2500, 'Guadalajara', 1],
    ['SILLON rojo', 2501, 'Zapopan', 2],
  ] as const;
  const ids: string[] = [];
  for (const [title, price, city, categoryId] of listings) {
    const [id] = await addListings(seller, { title });
    await sql(
      `update listings set price_mxn = $2, category_id = $4, city_id = cities.id, lat = cities.lat, lng = cities.lng
       from cities where listings.id = $1 and cities.name = $3`,
      id,
      price,
      city,
      categoryId,
    );
    ids.push(id!);
  }

  const cases: [Partial<SavableSearch>, number[]][] = [
    [{ query: 'sillón' }, [1, 3]],
    [{ query: '%' }, []],
    [{ query: 'bici cleta' }, [0, 2]],
    [{ maxPrice: 0 }, [0]],
    [{ minPrice: 900, maxPrice: 2500 }, [1, 2]],
    [{ minPrice: 2500, maxPrice: 900 }, []],
    [{ categoryId: 2, area: { mode: 'state', stateName: 'Jalisco' } }, [3]],
    [
      {
        area: { mode: 'city', cityId: jalisco!.id, cityName: 'Guadalajara', stateName: 'Jalisco' },
      },
      [2],
    ],
    [{ area: { mode: 'radius', radiusKm: 5 } }, [0]],
    [{ area: { mode: 'radius', radiusKm: 30 } }, [0, 1]],
  ];
  const { result, save } = await openSavedSearches();
  for (const [change, expected] of cases) {
    const search = { ...EVERYTHING, ...change };
    const row = await save(search);
    expect(savedSearchRowFingerprint(row)).toBe(savedSearchFingerprint(inputOf(search)));

    const params = savedSearchHrefParams(row);
    const filters = initialSearchFilters(params, searchAreaFromParams(params));
    const reopened = {
      ...filters,
      ...numericPriceBounds(filters.minPrice, filters.maxPrice),
      query: params.q ?? '',
    };
    expect(reopened).toEqual({ ...search, sort: 'best' });

    const results = await openScreen(
      () => useSearchListings({ ...reopened, ...searchAreaParams(reopened.area) }).data,
    );
    await waitFor(() => expect(results.result.current).toBeDefined());
    const shown = results.result.current!.pages.flat().map(({ id }) => ids.indexOf(id));
    act(() => results.unmount());

    const alerted = [];
    for (const [index, id] of ids.entries()) {
      await sql(`select private.announce($1, 'listing_published')`, id);
      const alerts = await sql('delete from notifications where user_id = $1 returning id', me);
      if (alerts.length > 0) alerted.push(index);
    }
    expect({ change, shown: shown.sort(), alerted }).toEqual({
      change,
      shown: expected,
      alerted: expected,
    });
    await press(() => result.current.remove(row.id));
  }
});
