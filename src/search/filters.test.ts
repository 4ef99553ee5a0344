import { ALL_SEARCH_AREA } from '@/data/location/search-area';

import {
  hasActiveSearchFilters,
  initialSearchFilters,
  nextPriceSort,
  numericPriceBounds,
  priceParam,
  searchFilterReducer,
  type SearchFilterAction,
  type SearchFilters,
} from './filters';
import { devicePhotoParam, readSearchParams, type SearchParams } from './route-params';

const start = (params: SearchParams) => initialSearchFilters(params, ALL_SEARCH_AREA);

test.each<[SearchParams, (number | null)[]]>([
  [{ categoryId: '12', subcategoryId: '40', itemTypeId: '301' }, [12, 40, 301]],
  [{ subcategoryId: '40' }, [null, null, null]],
  [{ categoryId: '12', itemTypeId: '301' }, [12, null, null]],
  [{ categoryId: 'abc', subcategoryId: '40' }, [null, null, null]],
  [{ categoryId: '12', subcategoryId: '1.5' }, [12, null, null]],
  [{ categoryId: '99999999999' }, [null, null, null]],
])('the address %j starts with the path %j', (params, path) => {
  const { categoryId, subcategoryId, itemTypeId } = start(params);
  expect([categoryId, subcategoryId, itemTypeId]).toEqual(path);
});

test.each([
  ['12.9', '12'],
  ['007', '7'],
  ['1e3', '1000'],
  ['0', '0'],
  ['1e30', '9007199254740991'],
  ['-5', ''],
  ['caro', ''],
  ['Infinity', ''],
  [undefined, ''],
])('the price %s in an address is "%s"', (value, digits) => {
  expect(priceParam(value)).toBe(digits);
});

test('zero is a bound, and no run of digits becomes infinity', () => {
  expect(numericPriceBounds('', '0')).toEqual({ minPrice: null, maxPrice: 0 });
  expect(numericPriceBounds('9'.repeat(400), '007')).toEqual({
    minPrice: Number.MAX_SAFE_INTEGER,
    maxPrice: 7,
  });
  expect(hasActiveSearchFilters(start({ maxPrice: '0' }))).toBe(true);
});

const FULL: SearchFilters = {
  categoryId: 12,
  subcategoryId: 40,
  itemTypeId: 301,
  area: { mode: 'radius', radiusKm: 10 },
  minPrice: '100',
  maxPrice: '2500',
  sort: 'recent',
};

test.each<[SearchFilterAction, Partial<SearchFilters>]>([
  [
    { type: 'taxonomy', categoryId: 3 },
    { categoryId: 3, subcategoryId: null, itemTypeId: null },
  ],
  [
    { type: 'subcategory', id: 41 },
    { subcategoryId: 41, itemTypeId: null },
  ],
  [{ type: 'itemType', id: null }, { itemTypeId: null }],
  [{ type: 'price', max: '' }, { maxPrice: '' }],
  [{ type: 'price', min: '3000' }, { minPrice: '3000' }],
  [{ type: 'clearPrice' }, { minPrice: '', maxPrice: '' }],
])('%j changes %j and nothing else', (action, change) => {
  expect(searchFilterReducer(FULL, action)).toEqual({ ...FULL, ...change });
});

test('clearing everything keeps the sort, which is no filter', () => {
  const cleared = searchFilterReducer(FULL, { type: 'clearAll' });
  expect(cleared).toEqual({ ...start({}), sort: 'recent' });
  expect(hasActiveSearchFilters(cleared)).toBe(false);
});

test('the price toggle goes up, down and back to the best match', () => {
  expect((['recent', 'price_asc', 'price_desc'] as const).map(nextPriceSort)).toEqual([
    'price_asc',
    'price_desc',
    'best',
  ]);
});

test.each([
  [' 100% 🚲 ', '100% 🚲'],
  [['uno', 'dos'], 'uno'],
  ['a\0b\ud83d', 'ab'],
  [`${'a'.repeat(499)}🚲`, 'a'.repeat(499)],
  [{ nested: 'x' }, undefined],
])('a parameter is one text that the backend takes (%#)', (q, text) => {
  expect(readSearchParams({ q }).q).toBe(text);
});

test.each([
  ['blob:https://brivola.test/1', true],
  ['file:///data/cache/photo.jpg', true],
  ['content://media/external/1', true],
  ['https://example.com/seen.png', false],
  ['//example.com/seen.png', false],
  ['file://example.com/share/seen.png', false],
  ['data:image/svg+xml,<svg/>', false],
])('%s is a photo of the device: %s', (uri, isOwn) => {
  expect(devicePhotoParam(uri)).toBe(isOwn ? uri : undefined);
});
