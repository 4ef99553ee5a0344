import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { transactionKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { OPEN_HANDOFF_STATUSES, type TradeRole } from '../handoffs/transaction-state';
import { CLOSED_DEAL_SELECT, OPEN_DEAL_SELECT } from '../selects';

async function fetchTransactions(userId: string, role: TradeRole) {
  const [handoffs, sales] = await Promise.all([
    supabase
      .from('listing_handoffs')
      .select(OPEN_DEAL_SELECT)
      .eq(`${role}_id`, userId)
      .in('status', OPEN_HANDOFF_STATUSES)
      .order('created_at', { ascending: false }),
    supabase
      .from('listing_sales')
      .select(CLOSED_DEAL_SELECT)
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
