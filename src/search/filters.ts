import type { ListingSort } from '@/data/listings/search';
import { ALL_SEARCH_AREA, type SearchArea } from '@/data/location/search-area';

import { idParam, type SearchParams } from './route-params';

export type SearchSort = ListingSort;

export const RELEVANCE_SORTS: readonly SearchSort[] = ['best', 'recent', 'distance'];
export const ALL_SORTS: readonly SearchSort[] = [...RELEVANCE_SORTS, 'price_asc', 'price_desc'];

/** A level is set only together with those above it. */
export type TaxonomyPath = {
  categoryId: number | null;
  subcategoryId: number | null;
  itemTypeId: number | null;
};

export type SearchFilters = TaxonomyPath & {
  area: SearchArea;
  /** Digits as the field shows them. Empty is no bound; "0" is one, and means free. */
  minPrice: string;
  maxPrice: string;
  sort: SearchSort;
};

export type SearchFilterAction =
  | ({ type: 'taxonomy'; categoryId: number | null } & Partial<TaxonomyPath>)
  | { type: 'subcategory'; id: number | null }
  | { type: 'itemType'; id: number | null }
  | { type: 'area'; area: SearchArea }
  | { type: 'price'; min?: string; max?: string }
  | { type: 'clearPrice' }
  | { type: 'sort'; sort: SearchSort }
  | { type: 'clearAll' };

export const NO_TAXONOMY: TaxonomyPath = {
  categoryId: null,
  subcategoryId: null,
  itemTypeId: null,
};

const NO_PRICE = { minPrice: '', maxPrice: '' };

/** Larger numbers are written with an exponent, or as infinity. */
const writable = (pesos: number) => Math.min(pesos, Number.MAX_SAFE_INTEGER);

export function priceParam(value?: string): string {
  const pesos = value ? Number(value) : NaN;
  return Number.isFinite(pesos) && pesos >= 0 ? String(writable(Math.trunc(pesos))) : '';
}

export function initialSearchFilters(params: SearchParams, area: SearchArea): SearchFilters {
  const categoryId = idParam(params.categoryId);
  const subcategoryId = categoryId && idParam(params.subcategoryId);
  return {
    categoryId,
    subcategoryId,
    itemTypeId: subcategoryId && idParam(params.itemTypeId),
    area,
    minPrice: priceParam(params.minPrice),
    maxPrice: priceParam(params.maxPrice),
    sort: 'best',
  };
}

export function searchFilterReducer(
  filters: SearchFilters,
  action: SearchFilterAction,
): SearchFilters {
  switch (action.type) {
    case 'taxonomy': {
      const { categoryId, subcategoryId = null, itemTypeId = null } = action;
      return { ...filters, categoryId, subcategoryId, itemTypeId };
    }
    case 'subcategory':
      return { ...filters, subcategoryId: action.id, itemTypeId: null };
    case 'itemType':
      return { ...filters, itemTypeId: action.id };
    case 'area':
      return { ...filters, area: action.area };
    case 'price': {
      const { min = filters.minPrice, max = filters.maxPrice } = action;
      return { ...filters, minPrice: min, maxPrice: max };
    }
    case 'clearPrice':
      return { ...filters, ...NO_PRICE };
    case 'sort':
      return { ...filters, sort: action.sort };
    case 'clearAll':
      return { ...filters, ...NO_TAXONOMY, ...NO_PRICE, area: ALL_SEARCH_AREA };
  }
}

export type PriceBounds = { minPrice: number | null; maxPrice: number | null };

export function numericPriceBounds(minPrice: string, maxPrice: string): PriceBounds {
  const bound = (text: string) => (text === '' ? null : writable(Number(text)));
  return { minPrice: bound(minPrice), maxPrice: bound(maxPrice) };
}

export const hasActiveSearchFilters = ({ categoryId, minPrice, maxPrice, area }: SearchFilters) =>
  categoryId !== null || minPrice !== '' || maxPrice !== '' || area.mode !== 'all';

export function nextPriceSort(sort: SearchSort): SearchSort {
  if (sort === 'price_asc') return 'price_desc';
  return sort === 'price_desc' ? 'best' : 'price_asc';
}
