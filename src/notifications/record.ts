import { supabase } from '@/data/backend';

import { NOTIFICATION_SELECT } from './selects';

export type NotificationType =
  | 'offer_received'
  | 'offer_accepted'
  | 'offer_rejected'
  | 'offer_countered'
  | 'listing_sold'
  | 'review_received'
  | 'review_replied'
  | 'review_followup'
  | 'new_follower'
  | 'listing_published'
  | 'price_drop'
  | 'favorite_milestone'
  | 'saved_search_match'
  | 'report_filed'
  | 'listing_removed'
  | 'report_resolved'
  | 'account_suspended'
  | 'appeal_filed'
  | 'appeal_resolved';

export async function fetchNotification(id: string) {
  const { data, error } = await supabase
    .from('notifications')
    .select(NOTIFICATION_SELECT)
    .eq('id', id)
    .single();
  if (error) throw error;
  return data;
}

export type NotificationRecord = Awaited<ReturnType<typeof fetchNotification>>;
