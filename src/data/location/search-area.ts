import { abbreviateState, formatCityLabelCompact } from './city-names';

/** The part of the country that a search is limited to. */
export type SearchArea =
  | { mode: 'all' }
  | { mode: 'city'; cityId: number; cityName: string; stateName: string }
  | { mode: 'state'; stateName: string }
  | { mode: 'radius'; radiusKm: number };

export const ALL_SEARCH_AREA: SearchArea = Object.freeze({ mode: 'all' });

export const SEARCH_RADIUS_OPTIONS_KM = [5, 10, 30, 100] as const;

export const searchAreaParams = (area: SearchArea) => ({
  cityId: area.mode === 'city' ? area.cityId : null,
  stateName: area.mode === 'state' ? area.stateName : null,
  radiusKm: area.mode === 'radius' ? area.radiusKm : null,
});

export function searchAreaLabel(area: SearchArea, allText: string): string {
  if (area.mode === 'radius') return `${area.radiusKm} km`;
  if (area.mode === 'state') return area.stateName;
  return area.mode === 'city' ? area.cityName : allText;
}

export function searchAreaShortLabel(area: SearchArea, allText: string): string {
  if (area.mode === 'state') return abbreviateState(area.stateName);
  if (area.mode !== 'city') return searchAreaLabel(area, allText);
  const label = formatCityLabelCompact({ name: area.cityName, state_name: area.stateName });
  return label ?? area.cityName;
}
