export const NOTIFICATION_SELECT =
  'id, type, actor_id, listing_id, conversation_id, sale_id, title, body, params, read_at, created_at, actor:profiles!notifications_actor_id_fkey(id, username, display_name, avatar_url), listings(id, listing_photos(storage_path, sort_order))';

export const MESSAGE_BANNER_SELECT = `id, buyer_id, seller_id, listings(listing_photos(storage_path, sort_order)),
  buyer:profiles!conversations_buyer_id_fkey(id, display_name, username, avatar_url),
  seller:profiles!conversations_seller_id_fkey(id, display_name, username, avatar_url)`;

export const PUSH_PREFERENCES_SELECT = 'messages, offers, reviews, follows, wishlist, engagement';
