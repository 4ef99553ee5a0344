import { useInfiniteQuery, useQuery, type QueryKey } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { normalizeSortOrder } from '@/data/format';
import { joinPages, nextOffset } from '@/data/pages';
import { reviewKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { WRITTEN_REVIEW_SELECT } from '@/deals/selects';

import { ALL_REVIEWS, type ReviewSelection } from '../filters';
import type { Review, ReviewFacets } from '../review';

const PAGE_SIZE = 20;

async function fetchFacets(profileId: string) {
  const { data, error } = await supabase.rpc('get_profile_review_facets', {
    p_profile_id: profileId,
  });
  if (error) throw error;
  return data as ReviewFacets | null;
}

export const useProfileReviewFacets = (profileId: string) =>
  useQuery({
    queryKey: reviewKeys.facets(profileId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchFacets(profileId),
    enabled: Boolean(profileId),
  });

const useReviewPages = (
  queryKey: QueryKey,
  fetchPage: (offset: number) => Promise<Review[]>,
  enabled: boolean,
) =>
  useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) => fetchPage(pageParam),
    initialPageParam: 0,
    getNextPageParam: nextOffset(PAGE_SIZE),
    select: ({ pages }) => joinPages(pages, 'review_id'),
    enabled,
  });

async function fetchReceived(
  profileId: string,
  { filter, tagId }: ReviewSelection,
  offset: number,
) {
  const { data, error } = await supabase.rpc('get_profile_reviews', {
    p_profile_id: profileId,
    p_filter: filter,
    p_tag_id: tagId ?? undefined,
    p_limit: PAGE_SIZE,
    p_offset: offset,
  });
  if (error) throw error;
  return data as Review[];
}

export const useProfileReviews = (profileId: string, selection = ALL_REVIEWS) =>
  useReviewPages(
    reviewKeys.received(profileId, selection),
    (offset) => fetchReceived(profileId, selection, offset),
    Boolean(profileId),
  );

async function fetchWrittenRows(reviewerId: string, offset: number) {
  const { data, error } = await supabase
    .from('listing_reviews')
    .select(WRITTEN_REVIEW_SELECT)
    .eq('reviewer_id', reviewerId)
    .order('created_at', { ascending: false })
    .range(offset, offset + PAGE_SIZE - 1);
  if (error) throw error;
  return data;
}

type WrittenRow = Awaited<ReturnType<typeof fetchWrittenRows>>[number];

function toWrittenReview(row: WrittenRow): Review {
  const { id, sale, listings, reviewee, listing_review_photos, listing_review_tags, ...own } = row;
  const tags = (listing_review_tags ?? []).flatMap(({ review_tags }) => review_tags ?? []);
  return {
    ...own,
    review_id: id,
    source: own.source === 'auto' ? 'auto' : 'member',
    from_buyer: sale?.buyer_id === own.reviewer_id,
    reviewer_username: null,
    reviewer_display_name: null,
    reviewer_avatar_url: null,
    listing_title: listings?.title ?? '',
    listing_photo_path: null,
    photos: normalizeSortOrder(listing_review_photos ?? []).map(
      ({ id, storage_path, width, height }) => ({ id, storage_path, width, height }),
    ),
    tags: normalizeSortOrder(tags).map(({ id, slug, name_es, name_en, sentiment }) => ({
      id,
      slug,
      name_es,
      name_en,
      sentiment,
    })),
    counterparty: reviewee ?? null,
  };
}

/** What the signed-in person wrote, also what is still hidden from others. */
export function useWrittenReviews(enabled: boolean) {
  const userId = useUserId();
  return useReviewPages(
    reviewKeys.written(userId),
    async (offset) => (await fetchWrittenRows(userId!, offset)).map(toWrittenReview),
    enabled && userId !== null,
  );
}
