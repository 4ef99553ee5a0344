import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { transactionKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { OPEN_HANDOFF_STATUSES, type TradeRole } from '../handoffs/transaction-state';

async function fetchTransactions(userId: string, role: TradeRole) {
  const [handoffs, sales] = await Promise.all([
    supabase
      .from('listing_handoffs')
      .select(
        'id, listing_id, conversation_id, buyer_id, seller_id, status, created_at, delivered_at, offer:listing_offers!listing_handoffs_offer_id_fkey(amount_mxn), listing:listings!listing_handoffs_listing_id_fkey(id, title, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!listing_handoffs_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_handoffs_seller_id_fkey(id, username, display_name, avatar_url)',
      )
      .eq(`${role}_id`, userId)
      .in('status', OPEN_HANDOFF_STATUSES)
      .order('created_at', { ascending: false }),
    supabase
      .from('listing_sales')
      .select(
        'id, listing_id, conversation_id, buyer_id, seller_id, sold_at, review_window_started_at, offer:listing_offers!listing_sales_offer_id_fkey(amount_mxn), listing:listings!listing_sales_listing_id_fkey(id, title, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!listing_sales_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_sales_seller_id_fkey(id, username, display_name, avatar_url), listing_reviews(id, reviewer_id, rating, created_at, updated_at, source)',
      )
      .eq(`${role}_id`, userId)
      .order('sold_at', { ascending: false }),
  ]);
  if (handoffs.error) throw handoffs.error;
  if (sales.error) throw sales.error;
  return { inProgress: handoffs.data, completed: sales.data };
}

export type Transactions = Awaited<ReturnType<typeof fetchTransactions>>;
export type HandoffEntry = Transactions['inProgress'][number];
export type SaleEntry = Transactions['completed'][number];

/** The signed-in person's purchases or sales: the running hand-offs and the recorded sales. */
export function useTransactions(role: TradeRole) {
  const userId = useUserId();
  return useQuery({
    queryKey: transactionKeys.list(userId, role),
    meta: { shows: ['deal'] },
    queryFn: () => fetchTransactions(userId!, role),
    enabled: userId !== null,
  });
}
