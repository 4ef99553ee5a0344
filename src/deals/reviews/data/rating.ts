import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { UNTIL_READ } from '@/data/load-state';
import { reviewKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { OWN_REVIEW_SELECT, REVIEW_TAG_SELECT, SALE_TO_RATE_SELECT } from '@/deals/selects';

import type { ReviewTag } from '../review';

const TAGS_STALE_MS = 86_400_000;

// A save replaces the whole review, so the form must never start from a copy of an earlier visit.
const READ_AT_EACH_VISIT = { gcTime: 0 };

async function fetchSaleDetail(saleId: string) {
  const { data, error } = await supabase
    .from('listing_sales')
    .select(SALE_TO_RATE_SELECT)
    .eq('id', saleId)
    .single();
  if (error) throw error;
  return data;
}

export type SaleDetail = Awaited<ReturnType<typeof fetchSaleDetail>>;

export const useSaleDetail = (saleId?: string) =>
  useQuery({
    ...READ_AT_EACH_VISIT,
    queryKey: reviewKeys.sale(saleId),
    queryFn: () => fetchSaleDetail(saleId!),
    enabled: Boolean(saleId),
  });

async function fetchReviewDraft(saleId: string, reviewerId: string) {
  const { data, error } = await supabase
    .from('listing_reviews')
    .select(OWN_REVIEW_SELECT)
    .eq('sale_id', saleId)
    .eq('reviewer_id', reviewerId)
    .maybeSingle();
  if (error) throw error;
  return data;
}

/** One's own review of a sale with its photos and tags, to be edited. */
export type ReviewDraft = NonNullable<Awaited<ReturnType<typeof fetchReviewDraft>>>;

export function useMyReviewDraft(saleId?: string) {
  const userId = useUserId();
  return useQuery({
    ...READ_AT_EACH_VISIT,
    queryKey: reviewKeys.draft(saleId, userId),
    queryFn: () => fetchReviewDraft(saleId!, userId!),
    enabled: Boolean(saleId && userId),
  });
}

async function fetchReviewTags(): Promise<ReviewTag[]> {
  const { data, error } = await supabase
    .from('review_tags')
    .select(REVIEW_TAG_SELECT)
    .order('sort_order');
  if (error) throw error;
  return data;
}

export const useReviewTags = () =>
  useQuery({
    ...UNTIL_READ,
    queryKey: reviewKeys.tags,
    queryFn: fetchReviewTags,
    staleTime: TAGS_STALE_MS,
  });
