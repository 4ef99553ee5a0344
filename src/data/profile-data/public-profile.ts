import { useInfiniteQuery, useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { rowOrNull } from '@/data/backend/row-or-null';
import { hasCompleteListingCard } from '@/data/listings/listing';
import { publicProfileKeys } from '@/data/query-keys';

import { PROFILE_LISTING_SELECT, PUBLIC_PROFILE_SELECT } from './selects';

export const PUBLIC_PROFILE_LISTING_PAGE_SIZE = 30;

const fetchPublicProfile = (profileId: string) =>
  rowOrNull(
    supabase.from('profiles').select(PUBLIC_PROFILE_SELECT).eq('id', profileId).maybeSingle(),
  );

export type PublicProfile = NonNullable<Awaited<ReturnType<typeof fetchPublicProfile>>>;

/** Null when there is no such person, or no longer. */
export const usePublicProfileDetail = (profileId?: string | null) =>
  useQuery({
    queryKey: publicProfileKeys.detail(profileId),
    queryFn: () => fetchPublicProfile(profileId!),
    enabled: Boolean(profileId),
  });

type Cursor = { createdAt: string; id: string };

/** Where the next page starts, from all rows of this one; none when the list has ended. */
export function nextPublicProfileListingCursor(
  rows: readonly { created_at: string; id: string }[],
): Cursor | undefined {
  const last = rows.at(-1);
  if (!last || rows.length < PUBLIC_PROFILE_LISTING_PAGE_SIZE) return undefined;
  return { createdAt: last.created_at, id: last.id };
}

async function fetchListings(profileId: string, cursor: Cursor | null) {
  const query = supabase
    .from('listings')
    .select(PROFILE_LISTING_SELECT, cursor ? undefined : { count: 'exact' })
    .eq('seller_id', profileId)
    .in('status', ['active', 'sold'])
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(PUBLIC_PROFILE_LISTING_PAGE_SIZE);
  if (cursor) {
    const { createdAt, id } = cursor;
    query.or(`created_at.lt.${createdAt},and(created_at.eq.${createdAt},id.lt.${id})`);
  }
  const { data, count, error } = await query;
  if (error) throw error;
  return {
    items: data.filter(hasCompleteListingCard),
    /** All of the person's listings; told by the first page only. */
    totalCount: count ?? undefined,
    nextCursor: nextPublicProfileListingCursor(data),
  };
}

export const usePublicProfileListings = (profileId?: string | null) =>
  useInfiniteQuery({
    queryKey: publicProfileKeys.listings(profileId),
    queryFn: ({ pageParam }) => fetchListings(profileId!, pageParam),
    initialPageParam: null as Cursor | null,
    getNextPageParam: (page) => page.nextCursor,
    enabled: Boolean(profileId),
  });
