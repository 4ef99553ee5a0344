import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { UNTIL_READ } from '@/data/load-state';
import { INTEREST_TOPICS_KEY, profileKeys, profileOverviewQueryKey } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { INTEREST_SELECT, OWN_PROFILE_SELECT } from './selects';

export * from './profile-writes';
export * from './public-profile';

async function fetchProfile(userId: string) {
  const { data, error } = await supabase
    .from('profiles')
    .select(OWN_PROFILE_SELECT)
    .eq('id', userId)
    .single();
  if (error) throw error;
  return data;
}

export type ProfileRow = Awaited<ReturnType<typeof fetchProfile>>;

/** The signed-in person's own profile. */
export function useProfile() {
  const userId = useUserId();
  return useQuery({
    queryKey: profileKeys.mine(userId),
    queryFn: () => fetchProfile(userId!),
    enabled: Boolean(userId),
  });
}

export type ActivityCounts = {
  favorites: number;
  history: number;
  purchases: number;
  sales: number;
};

/** All that the own-profile tab shows, in one answer. */
export type ProfileOverview = {
  profile: Omit<ProfileRow, 'id' | 'city_id' | 'created_at' | 'profile_interests'>;
  activityCounts: ActivityCounts;
  listings: {
    id: string;
    title: string | null;
    price_mxn: number | null;
    status: string;
    listing_photos: { storage_path: string; sort_order: number }[];
  }[];
  reviewStats?: { rating_count?: number; rating_average?: number | string } | null;
};

async function fetchProfileOverview(): Promise<ProfileOverview> {
  const { data, error } = await supabase.rpc('get_my_profile_overview');
  if (error) throw error;
  if (typeof data !== 'object' || data === null || Array.isArray(data) || !data.profile) {
    throw new Error('invalid_profile_overview');
  }
  return data as ProfileOverview;
}

export function useMyProfileOverview({ enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: profileOverviewQueryKey(userId),
    meta: { shows: ['deal'] },
    queryFn: fetchProfileOverview,
    enabled: enabled && Boolean(userId),
  });
}

const COUNT_ONLY = { count: 'exact', head: true } as const;
const SHOWN_LISTINGS = ['active', 'sold'];

async function fetchActivityCounts(userId: string): Promise<ActivityCounts> {
  const answers = await Promise.all([
    supabase
      .from('listing_favorites')
      .select('listings!inner(id)', COUNT_ONLY)
      .eq('user_id', userId)
      .in('listings.status', SHOWN_LISTINGS),
    supabase
      .from('listing_view_history')
      .select('listings!inner(id)', COUNT_ONLY)
      .eq('user_id', userId)
      .in('listings.status', SHOWN_LISTINGS),
    supabase.from('listing_sales').select('id', COUNT_ONLY).eq('buyer_id', userId),
    supabase.from('listing_sales').select('id', COUNT_ONLY).eq('seller_id', userId),
  ]);
  const [favorites, history, purchases, sales] = answers.map(({ count, error }) => {
    if (error) throw error;
    return count ?? 0;
  }) as [number, number, number, number];
  return { favorites, history, purchases, sales };
}

export function useMyActivityCounts() {
  const userId = useUserId();
  return useQuery({
    queryKey: profileKeys.activityCounts(userId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchActivityCounts(userId!),
    enabled: Boolean(userId),
  });
}

async function fetchUsernameChangeStatus() {
  const { data, error } = await supabase.rpc('get_my_username_change_status');
  if (error) throw error;
  return data[0] ?? null;
}

/** From when the username may change again; null when it may change now. */
export function useUsernameChangeStatus() {
  const userId = useUserId();
  return useQuery({
    queryKey: profileKeys.usernameStatus(userId),
    queryFn: fetchUsernameChangeStatus,
    enabled: Boolean(userId),
  });
}

async function fetchInterestTopics() {
  const { data, error } = await supabase
    .from('interest_topics')
    .select(INTEREST_SELECT)
    .order('sort_order');
  if (error) throw error;
  return data;
}

export type InterestTopic = Awaited<ReturnType<typeof fetchInterestTopics>>[number];

export const useInterestTopics = () =>
  useQuery({
    ...UNTIL_READ,
    queryKey: INTEREST_TOPICS_KEY,
    queryFn: fetchInterestTopics,
    staleTime: Infinity,
  });
