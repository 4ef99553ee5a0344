import type { Translate } from '@/ui/i18n';

import { filterCities, groupAreaCities, popularAreaCities, type City } from './cities';

const POPULAR_CITY_COUNT = 6;

export type CityPickerRow =
  | { kind: 'sectionTitle'; key: string; title: string }
  | { kind: 'state'; key: string; cityCount: number }
  | { kind: 'city'; key: string; city: City };

const toCityRow = (city: City): CityPickerRow => ({ kind: 'city', key: String(city.id), city });

/** What was searched for, else the cities of a state, else the largest cities and all states. */
export function cityPickerRows(
  cities: readonly City[] | undefined,
  search: string,
  browsedState: string | null | undefined,
  translate: Translate,
): CityPickerRow[] {
  if (!cities?.length) return [];
  if (search.trim()) return filterCities(cities, search).map(toCityRow);
  const states = groupAreaCities(cities);
  if (browsedState) {
    return states.find(({ stateName }) => stateName === browsedState)?.cities.map(toCityRow) ?? [];
  }
  return [
    { kind: 'sectionTitle', key: 'popular', title: translate('location.popularCities') },
    ...popularAreaCities(cities, POPULAR_CITY_COUNT).map(toCityRow),
    { kind: 'sectionTitle', key: 'states', title: translate('location.browseByState') },
    ...states.map((state): CityPickerRow => {
      return { kind: 'state', key: state.stateName, cityCount: state.cities.length };
    }),
  ];
}
