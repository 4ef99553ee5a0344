import { queryOptions, useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { rowOrNull } from '@/data/backend/row-or-null';
import { UNTIL_READ } from '@/data/load-state';
import type { PickedPlace } from '@/data/places/places';
import { listingKeys, myListingKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { hasCompleteListingCard, toMeetupPlaceFormValues, type ListingDetail } from './listing';
import {
  LAST_LISTING_SELECT,
  LISTING_SELECT,
  OWN_LISTING_SELECT,
  SELLER_LISTING_SELECT,
} from './selects';

export const fetchListing = (id: string): Promise<ListingDetail | null> =>
  rowOrNull(supabase.from('listings').select(LISTING_SELECT).eq('id', id).maybeSingle());

export const listingDetailQueryOptions = (id: string) =>
  queryOptions({
    queryKey: listingKeys.detail(id),
    meta: { shows: ['deal'] },
    queryFn: () => fetchListing(id),
  });

/** Null for a listing that can't be read, or no longer. */
export const useListing = (id?: string | null) =>
  useQuery({ ...listingDetailQueryOptions(id ?? ''), enabled: Boolean(id) });

async function fetchSellerListings(sellerId: string, excludeId?: string | null) {
  const query = supabase
    .from('listings')
    .select(SELLER_LISTING_SELECT)
    .eq('seller_id', sellerId)
    .in('status', ['active', 'sold']);
  const { data, error } = await (excludeId ? query.neq('id', excludeId) : query)
    .order('status')
    .order('created_at', { ascending: false })
    .limit(6);
  if (error) throw error;
  return data.filter(hasCompleteListingCard);
}

/** What else the seller offers, then what was sold. */
export const useSellerListings = (sellerId?: string | null, excludeId?: string | null) =>
  useQuery({
    queryKey: ['seller-listings', sellerId, excludeId ?? null],
    queryFn: () => fetchSellerListings(sellerId!, excludeId),
    enabled: Boolean(sellerId),
  });

async function fetchMyListings(userId: string) {
  const { data, error } = await supabase
    .from('listings')
    .select(OWN_LISTING_SELECT)
    .eq('seller_id', userId)
    .neq('status', 'deleted')
    .order('created_at', { ascending: false });
  if (error) throw error;
  return data;
}

export function useMyListings() {
  const userId = useUserId();
  return useQuery({
    queryKey: myListingKeys.list(userId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchMyListings(userId!),
    enabled: Boolean(userId),
  });
}

/** The empty row of a form that is open, or was closed by force, is nobody's draft. */
const WAS_SAVED = 'title.not.is.null,draft_data.not.is.null';

async function fetchMyDrafts(userId: string) {
  const { data, error } = await supabase
    .from('listings')
    .select(OWN_LISTING_SELECT)
    .eq('seller_id', userId)
    .eq('status', 'draft')
    .or(WAS_SAVED)
    .order('created_at', { ascending: false });
  if (error) throw error;
  return data;
}

export function useMyDrafts() {
  const userId = useUserId();
  return useQuery({
    queryKey: myListingKeys.drafts(userId),
    queryFn: () => fetchMyDrafts(userId!),
    enabled: Boolean(userId),
  });
}

async function fetchHasDrafts(userId: string): Promise<boolean> {
  const { data, error } = await supabase
    .from('listings')
    .select('id')
    .eq('seller_id', userId)
    .eq('status', 'draft')
    .or(WAS_SAVED)
    .limit(1);
  if (error) throw error;
  return data.length > 0;
}

export function useHasDrafts() {
  const userId = useUserId();
  return useQuery({
    ...UNTIL_READ,
    queryKey: myListingKeys.draftsExist(userId),
    queryFn: () => fetchHasDrafts(userId!),
    enabled: Boolean(userId),
  });
}

export const LAST_DEFAULTS_KEY = 'last-listing-defaults';

type LastListingDefaults = {
  offers_in_person: boolean;
  offers_shipping: boolean;
  meetup_places: PickedPlace[];
  city_id?: number;
};

async function fetchLastListingDefaults(userId: string): Promise<LastListingDefaults | null> {
  const { data, error } = await supabase
    .from('listings')
    .select(LAST_LISTING_SELECT)
    .eq('seller_id', userId)
    .neq('status', 'draft')
    .order('created_at', { ascending: false })
    .limit(1)
    .maybeSingle();
  if (error) throw error;
  if (!data) return null;
  const { city_id, offers_in_person, offers_shipping, listing_meetup_places } = data;
  return {
    offers_in_person,
    offers_shipping,
    meetup_places: offers_in_person ? toMeetupPlaceFormValues(listing_meetup_places) : [],
    ...(city_id !== null && { city_id }),
  };
}

/** How the person handed over their last listing, to start the next one with. */
export function useLastListingDefaults() {
  const userId = useUserId();
  return useQuery({
    ...UNTIL_READ,
    queryKey: [LAST_DEFAULTS_KEY, userId],
    queryFn: () => fetchLastListingDefaults(userId!),
    enabled: Boolean(userId),
    // A listing that another device posts meanwhile must not move an open form to its city.
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
}

async function fetchCityCenter(cityId: number): Promise<{ lat: number; lng: number }> {
  const { data, error } = await supabase.rpc('city_center', { p_city_id: cityId });
  const center = data?.[0];
  if (error || !center) throw error ?? new Error('City center was not found');
  return center;
}

export const cityCenterQueryOptions = (cityId: number) =>
  queryOptions({
    queryKey: ['city-center', cityId],
    queryFn: () => fetchCityCenter(cityId),
    staleTime: Infinity,
    gcTime: Infinity,
    retry: false,
    // Somebody waits for it with every row held back: offline it fails instead of pausing.
    networkMode: 'always',
  });
