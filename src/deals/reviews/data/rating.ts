import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { reviewKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import type { ReviewTag } from '../review';

const TAGS_STALE_MS = 86_400_000;

// A save replaces the whole review, so the form must never start from a copy of an earlier visit.
const READ_AT_EACH_VISIT = { gcTime: 0 };

async function fetchSaleDetail(saleId: string) {
  const { data, error } = await supabase
    .from('listing_sales')
    .select(
      'id, listing_id, buyer_id, seller_id, sold_at, review_window_started_at, listings(title), buyer:profiles!listing_sales_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_sales_seller_id_fkey(id, username, display_name, avatar_url), listing_reviews(id, reviewer_id, reviewee_id, rating, body, created_at, updated_at, source)',
    )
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
    .select(
      'id, rating, body, created_at, listing_review_photos(id, storage_path, width, height, sort_order), listing_review_tags(tag_id)',
    )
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
    .select('id, slug, name_es, name_en, applies_to, sentiment, sort_order')
    .order('sort_order');
  if (error) throw error;
  return data;
}

export const useReviewTags = () =>
  useQuery({ queryKey: reviewKeys.tags, queryFn: fetchReviewTags, staleTime: TAGS_STALE_MS });
