import { useReducer } from 'react';

import { useSearchListings } from '@/data/listings/search';
import { searchAreaLabel, searchAreaParams } from '@/data/location/search-area';
import { useDebounced } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';

import { initialSearchFilters, numericPriceBounds, searchFilterReducer } from '../filters';
import { priceLabel, useTaxonomyPath } from '../labels';
import { devicePhotoParam } from '../route-params';
import { savedSearchSummary, searchAreaFromParams } from '../saved/model';
import { useSearchParams } from '../useSearchParams';

/** One screen's search. Its address gives the term or photo, and the filters that it starts with. */
export function useSearch() {
  const { translate, language } = useTranslate();
  const params = useSearchParams();
  const [filters, dispatch] = useReducer(searchFilterReducer, params, (start) =>
    initialSearchFilters(start, searchAreaFromParams(start)),
  );
  const { categoryId, subcategoryId, itemTypeId, area, sort } = filters;
  const query = params.q ?? '';
  const imageSearchId = params.imageSearchId || null;
  const path = { categoryId, subcategoryId, itemTypeId };
  const taxonomy = useTaxonomyPath(path);

  // Labels follow every key press; the request waits until the typing rests.
  const prices = numericPriceBounds(filters.minPrice, filters.maxPrice);
  const minPrice = useDebounced(prices.minPrice);
  const maxPrice = useDebounced(prices.maxPrice);

  const baseFilters = { ...path, query: query || null, minPrice, maxPrice, sort, imageSearchId };
  const results = useSearchListings({ ...baseFilters, ...searchAreaParams(area) });

  const areaLabel = searchAreaLabel(area, '');
  const saving = {
    filters: { ...path, ...prices, query, area },
    summary: savedSearchSummary(
      { ...prices, query, taxonomyLabel: taxonomy.label, areaLabel },
      translate('search.saved.allListings'),
      language,
    ),
    suggestedLabel: query || taxonomy.label || areaLabel || translate('search.saved.defaultLabel'),
  };

  return {
    query,
    isByPhoto: imageSearchId !== null,
    photoUri: devicePhotoParam(params.photoUri),
    filters,
    dispatch,
    baseFilters,
    results,
    taxonomy,
    priceLabel: priceLabel(prices, language),
    saving,
  };
}

export type Search = ReturnType<typeof useSearch>;
