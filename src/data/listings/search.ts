import { keepPreviousData, useInfiniteQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { hasLoadFailed } from '@/data/load-state';
import { useActiveLocation } from '@/data/location/active-location';

import { CALM_FEED, nextFeedOffset, readingAnew, shownListings } from './feed';
import type { ListingCardRow } from './listing';

export type ListingSort = 'best' | 'recent' | 'distance' | 'price_asc' | 'price_desc';

export type SearchListingsFilters = {
  query?: string | null;
  categoryId?: number | null;
  subcategoryId?: number | null;
  itemTypeId?: number | null;
  cityId?: number | null;
  stateName?: string | null;
  radiusKm?: number | null;
  /** Whole pesos. */
  minPrice?: number | null;
  maxPrice?: number | null;
  sort?: ListingSort | null;
  /** A search by photo. */
  imageSearchId?: string | null;
};

type Options = { enabled?: boolean };

const ROWS_PER_PAGE = 20;

async function fetchPage(
  position: { lat: number; lng: number },
  filters: SearchListingsFilters,
  offset: number,
): Promise<ListingCardRow[]> {
  const { data, error } = await supabase.rpc('search_listings', {
    p_lat: position.lat,
    p_lng: position.lng,
    p_radius_km: filters.radiusKm ?? undefined,
    p_query: filters.query?.trim() || undefined,
    p_category_id: filters.categoryId ?? undefined,
    p_subcategory_id: filters.subcategoryId ?? undefined,
    p_item_type_id: filters.itemTypeId ?? undefined,
    p_city_id: filters.cityId ?? undefined,
    p_state_name: filters.stateName ?? undefined,
    p_min_price: filters.minPrice ?? undefined,
    p_max_price: filters.maxPrice ?? undefined,
    p_sort: filters.sort ?? 'recent',
    p_image_search_id: filters.imageSearchId ?? undefined,
    p_limit: ROWS_PER_PAGE,
    p_offset: offset,
  });
  if (error) throw error;
  return data;
}

/** How many listings match, loaded or not. */
export const searchTotal = (pages: ListingCardRow[][]) => pages[0]?.[0]?.total_count ?? 0;

/** Where the next page starts; a short page ends the list whatever the total says. */
function nextSearchOffset(pages: ListingCardRow[][]): number | undefined {
  if (pages.at(-1)?.length !== ROWS_PER_PAGE) return undefined;
  // The total may have changed since the first page.
  const offset = nextFeedOffset(pages);
  return offset < searchTotal(pages.slice(-1)) ? offset : undefined;
}

/** Listings around the active location. While filters change, the former results stay in view. */
export function useSearchListings(
  filters: SearchListingsFilters = {},
  { enabled = true }: Options = {},
) {
  const cache = useQueryClient();
  const { location } = useActiveLocation();
  const queryKey = [
    'search-listings',
    location.lat,
    location.lng,
    filters.radiusKm ?? null,
    filters.query ?? null,
    filters.categoryId ?? null,
    filters.subcategoryId ?? null,
    filters.itemTypeId ?? null,
    filters.cityId ?? null,
    filters.stateName ?? null,
    filters.minPrice ?? null,
    filters.maxPrice ?? null,
    filters.sort ?? 'recent',
    filters.imageSearchId ?? null,
  ];
  const readPage = (offset: number) => fetchPage(location, filters, offset);
  const feed = useInfiniteQuery({
    ...CALM_FEED,
    queryKey,
    queryFn: ({ pageParam }) => readPage(pageParam),
    initialPageParam: 0,
    getNextPageParam: (_, pages) => nextSearchOffset(pages),
    select: shownListings,
    placeholderData: keepPreviousData,
    enabled,
  });
  // Without a network the former results would pass for the answer for as long as that lasts.
  const data = feed.isPlaceholderData && feed.isPaused ? undefined : feed.data;
  return { ...feed, data, ...readingAnew(cache, queryKey, readPage, 0) };
}

/** How many listings match; absent until the answer for exactly these filters is there. */
export function useSearchResultCount(filters?: SearchListingsFilters, options?: Options) {
  const search = useSearchListings(filters, options);
  const { data, isLoading, isPlaceholderData } = search;
  return {
    data: data && !isPlaceholderData ? searchTotal(data.pages) : undefined,
    isLoading: (isLoading || isPlaceholderData) && !hasLoadFailed(search),
  };
}
