import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { rowOrNull } from '@/data/backend/row-or-null';
import { saleKeys, reviewKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { CHAT_SALE_SELECT } from '@/deals/selects';

import type { Sale, SaleReviewDetail } from '../review';

type Id = string | null | undefined;

async function fetchConversationSale(conversationId: string): Promise<Sale | null> {
  const { data, error } = await supabase
    .from('listing_sales')
    .select(CHAT_SALE_SELECT)
    .eq('conversation_id', conversationId)
    .maybeSingle();
  if (error) throw error;
  return data;
}

export const useConversationSale = (conversationId: Id) =>
  useQuery({
    queryKey: saleKeys.forConversation(conversationId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchConversationSale(conversationId!),
    enabled: Boolean(conversationId),
  });

/** The signed-in person's own among the reviews of a sale. */
export function useMySaleReview<Row extends { reviewer_id: string }>(reviews?: Row[] | null) {
  const userId = useUserId();
  return reviews?.find((review) => review.reviewer_id === userId) ?? null;
}

async function fetchSaleReviewDetail(saleId: string) {
  const answer = supabase.rpc('get_sale_review_detail', { p_sale_id: saleId });
  const detail = (await rowOrNull(answer)) as SaleReviewDetail | null;
  return detail && { ...detail, reviews: detail.reviews ?? [] };
}

/** The reviews of a sale as far as the viewer may see them; null when that is nothing at all. */
export const useSaleReviewDetail = (saleId: Id) =>
  useQuery({
    queryKey: reviewKeys.detail(saleId),
    meta: { shows: ['deal'] },
    queryFn: () => fetchSaleReviewDetail(saleId!),
    enabled: Boolean(saleId),
  });
