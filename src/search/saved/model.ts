import { matchErrorCode } from '@/data/backend/error-codes';
import {
  ALL_SEARCH_AREA,
  SEARCH_RADIUS_OPTIONS_KM,
  type SearchArea,
} from '@/data/location/search-area';
import type { Language } from '@/ui/i18n';

import type { PriceBounds, TaxonomyPath } from '../filters';
import { priceLabel } from '../labels';
import { idParam, type SearchParams } from '../route-params';
import type { SavedSearchRow } from './data';

export const SAVED_SEARCH_LIMIT = 20;
export const SAVED_SEARCH_LABEL_MAX = 60;

/** The search on screen, without its sort. */
export type SavableSearch = TaxonomyPath & PriceBounds & { query: string; area: SearchArea };

type StoredFilters = TaxonomyPath &
  PriceBounds & {
    query: string | null;
    cityId: number | null;
    stateName: string | null;
    radiusKm: number | null;
  };

export type SavedSearchInput = StoredFilters & {
  label: string;
  notify: boolean;
  lat: number | null;
  lng: number | null;
};

type Choices = { label: string; notify: boolean; location?: { lat: number; lng: number } };

export function savedSearchInputFromFilters({
  query,
  area,
  location,
  ...copied
}: SavableSearch & Choices): SavedSearchInput {
  const circle = area.mode === 'radius' && location ? { ...location, ...area } : undefined;
  return {
    ...copied,
    query: query.trim() || null,
    cityId: area.mode === 'city' ? area.cityId : null,
    stateName: area.mode === 'city' || area.mode === 'state' ? area.stateName : null,
    lat: circle?.lat ?? null,
    lng: circle?.lng ?? null,
    radiusKm: circle?.radiusKm ?? null,
  };
}

const folded = (text: string | null) => text?.trim().toLocaleLowerCase('es-MX');

/** Equal for searches that differ only in their name, their alert or the centre of their radius. */
export const savedSearchFingerprint = (search: StoredFilters) =>
  [
    folded(search.query),
    search.categoryId,
    search.subcategoryId,
    search.itemTypeId,
    search.minPrice,
    search.maxPrice,
    search.cityId,
    folded(search.stateName),
    search.radiusKm,
  ].join('\0');

export const savedSearchFilters = (row: SavedSearchRow): StoredFilters => ({
  query: row.query,
  categoryId: row.category_id,
  subcategoryId: row.subcategory_id,
  itemTypeId: row.item_type_id,
  minPrice: row.min_price,
  maxPrice: row.max_price,
  cityId: row.city_id,
  stateName: row.state_name,
  radiusKm: row.radius_km,
});

export const savedSearchRowFingerprint = (row: SavedSearchRow) =>
  savedSearchFingerprint(savedSearchFilters(row));

type SummaryParts = Partial<PriceBounds> & {
  query?: string | null;
  taxonomyLabel?: string | null;
  areaLabel?: string | null;
};

export function savedSearchSummary(parts: SummaryParts, fallback: string, language: Language) {
  const query = parts.query?.trim();
  const pieces = [query && `“${query}”`, parts.taxonomyLabel, priceLabel(parts, language)];
  return [...pieces, parts.areaLabel].filter(Boolean).join(' · ') || fallback;
}

export function searchAreaFromParams(params: SearchParams): SearchArea {
  const { cityName = '', stateName = '' } = params;
  const cityId = idParam(params.cityId);
  if (cityId !== null) return { mode: 'city', cityId, cityName, stateName };
  if (stateName) return { mode: 'state', stateName };
  const radiusKm = SEARCH_RADIUS_OPTIONS_KM.find((km) => km === Number(params.radiusKm));
  return radiusKm ? { mode: 'radius', radiusKm } : ALL_SEARCH_AREA;
}

export const savedSearchArea = ({ city_id, cities, state_name, radius_km }: SavedSearchRow) =>
  searchAreaFromParams({
    cityId: city_id?.toString(),
    cityName: cities?.name,
    stateName: cities?.state_name ?? state_name ?? undefined,
    radiusKm: radius_km?.toString(),
  });

/** Opens the results of a saved search; a radius lies around wherever the person is by then. */
export function savedSearchHrefParams(row: SavedSearchRow): Record<string, string> {
  const { query, categoryId, subcategoryId, itemTypeId, minPrice, maxPrice } =
    savedSearchFilters(row);
  const values = { q: query || null, categoryId, subcategoryId, itemTypeId, minPrice, maxPrice };
  return Object.fromEntries(
    Object.entries({ ...values, ...savedSearchArea(row), mode: null })
      .filter(([, value]) => value !== null)
      .map(([name, value]) => [name, String(value)]),
  );
}

export const savedSearchErrorKey = (error: unknown) =>
  matchErrorCode(error, { saved_search_limit: 'search.saved.limitReached' }) ??
  'search.saved.error';
