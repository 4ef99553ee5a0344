import { queryOptions, useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { UNTIL_READ } from '@/data/load-state';

import { abbreviateState, normalizeCityText } from './city-names';
import { CITY_SELECT } from './selects';

export * from './city-names';
export * from './search-area';

export type City = { id: number; name: string; state_name: string; population: number | null };

const ROWS_PER_PAGE = 1000;

async function fetchAllCities(): Promise<City[]> {
  const cities: City[] = [];
  for (;;) {
    const { data, error } = await supabase
      .from('cities')
      .select(CITY_SELECT)
      .order('population', { ascending: false, nullsFirst: false })
      .order('id')
      .range(cities.length, cities.length + ROWS_PER_PAGE - 1);
    if (error) throw error;
    cities.push(...data);
    if (data.length < ROWS_PER_PAGE) return cities;
  }
}

/** Every city of the country, read once per run. */
export const allCitiesQuery = queryOptions({
  ...UNTIL_READ,
  queryKey: ['cities', 'all'],
  queryFn: fetchAllCities,
  staleTime: Infinity,
  gcTime: Infinity,
});

export const useAllCities = () => useQuery(allCitiesQuery);

type StateGroup = { stateName: string; cities: City[] };

type Directory = {
  groups: StateGroup[];
  byPopulation: City[];
  /** The cities of `byPopulation` with the texts that are searched. */
  searchable: { city: City; name: string; state: string; shortState: string }[];
};

const withoutDots = (text: string) => text.replaceAll('.', '');

const directories = new WeakMap<readonly City[], Directory>();

function buildDirectory(cities: readonly City[]): Directory {
  const collator = new Intl.Collator('es-MX');
  const unique = new Map<string, City>();
  const groups = new Map<string, City[]>();
  for (const city of cities) {
    const key = [city.name, city.state_name].map((text) => text.trim().toLowerCase()).join('|');
    if (unique.has(key)) continue;
    unique.set(key, city);
    if (!groups.has(city.state_name)) groups.set(city.state_name, []);
    groups.get(city.state_name)!.push(city);
  }
  const byPopulation = [...unique.values()].sort(
    (a, b) => (b.population ?? -1) - (a.population ?? -1) || collator.compare(a.name, b.name),
  );
  return {
    groups: [...groups]
      .map(([stateName, cities]) => ({ stateName, cities }))
      .sort((a, b) => collator.compare(a.stateName, b.stateName)),
    byPopulation,
    searchable: byPopulation.map((city) => ({
      city,
      name: normalizeCityText(city.name),
      state: normalizeCityText(city.state_name),
      shortState: withoutDots(normalizeCityText(abbreviateState(city.state_name))),
    })),
  };
}

/** Computed once for each loaded list. */
function areaCityDirectory(cities: readonly City[]): Directory {
  const directory = directories.get(cities) ?? buildDirectory(cities);
  directories.set(cities, directory);
  return directory;
}

export const groupAreaCities = (cities: readonly City[]) => areaCityDirectory(cities).groups;

export const popularAreaCities = (cities: readonly City[], count = 25) =>
  areaCityDirectory(cities).byPopulation.slice(0, count);

/**
 * The cities that fit what was typed: first names that start with it, then later words, then any
 * part of the name, then the state, then what people write instead: "CDMX", "Cd. Juárez" or an
 * official name that holds the usual one, such as "Ecatepec de Morelos". It runs at every key press,
 * so nothing is sorted here: within each rank the order is that of the directory, largest city first.
 */
export function filterCities(cities: readonly City[], text: string): City[] {
  const wanted = normalizeCityText(text);
  const { byPopulation, searchable } = areaCityDirectory(cities);
  if (!wanted) return byPopulation;
  const ranks: City[][] = [[], [], [], [], []];
  const shortForm = withoutDots(wanted);
  const longForm = shortForm.replace(/^cd /, 'ciudad ');
  for (const { city, name, state, shortState } of searchable) {
    if (name.startsWith(wanted)) ranks[0]!.push(city);
    else if (name.includes(` ${wanted}`)) ranks[1]!.push(city);
    else if (name.includes(wanted)) ranks[2]!.push(city);
    else if (state.includes(wanted)) ranks[3]!.push(city);
    else if (
      shortState.startsWith(shortForm) ||
      name.startsWith(longForm) ||
      ` ${wanted} `.includes(` ${name} `)
    ) {
      ranks[4]!.push(city);
    }
  }
  return ranks.flat();
}
