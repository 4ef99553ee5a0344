import { ALL_SEARCH_AREA } from '@/data/location/search-area';

import { NO_TAXONOMY } from '../filters';
import {
  savedSearchFingerprint,
  savedSearchInputFromFilters,
  savedSearchSummary,
  searchAreaFromParams,
} from './model';

type Search = Parameters<typeof savedSearchInputFromFilters>[0];

const BIKES: Search = {
  ...NO_TAXONOMY,
  query: 'bici',
  minPrice: null,
  maxPrice: null,
  area: ALL_SEARCH_AREA,
  label: 'Bicis',
  notify: true,
};
const RADIUS = { area: { mode: 'radius', radiusKm: 10 } } as const;

const fingerprintOf = (change: Partial<Search>) =>
  savedSearchFingerprint(savedSearchInputFromFilters({ ...BIKES, ...change }));

test.each<[Partial<Search>, Partial<Search>, boolean]>([
  [{}, { query: ' Bici ', label: 'Otra', notify: false }, true],
  [{ ...RADIUS, location: { lat: 1, lng: 1 } }, { ...RADIUS, location: { lat: 2, lng: 2 } }, true],
  [{}, RADIUS, true],
  [{}, { maxPrice: 0 }, false],
  [{ minPrice: 5 }, { maxPrice: 5 }, false],
])('%j and %j are one search: %s', (one, other, isSame) => {
  expect(fingerprintOf(one) === fingerprintOf(other)).toBe(isSame);
});

test.each([
  [
    {
      query: ' bici ',
      taxonomyLabel: 'Ciclismo',
      minPrice: 100,
      maxPrice: 2500,
      areaLabel: '10 km',
    },
    '“bici” · Ciclismo · $100 – $2,500 · 10 km',
  ],
  [{ minPrice: 0 }, '≥ Gratis'],
  [{ maxPrice: 50, areaLabel: '' }, '≤ $50'],
  [{ query: ' ' }, 'Todo'],
])('%j reads "%s"', (parts, summary) => {
  expect(savedSearchSummary(parts, 'Todo', 'es-MX')).toBe(summary);
});

test.each([
  [
    { cityId: '7', radiusKm: '10' },
    { mode: 'city', cityId: 7, cityName: '', stateName: '' },
  ],
  [
    { cityId: 'x', stateName: 'Jalisco' },
    { mode: 'state', stateName: 'Jalisco' },
  ],
  [{ radiusKm: '30' }, { mode: 'radius', radiusKm: 30 }],
  [{ radiusKm: '7' }, { mode: 'all' }],
])('the address %j means the area %j', (params, area) => {
  expect(searchAreaFromParams(params)).toEqual(area);
});
