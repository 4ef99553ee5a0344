import { supabase } from '@/data/backend';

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

export const NOTIFICATION_SELECT =
  'id, type, actor_id, listing_id, conversation_id, sale_id, title, body, params, read_at, created_at, actor:profiles!notifications_actor_id_fkey(id, username, display_name, avatar_url), listings(id, listing_photos(storage_path, sort_order))';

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
