export const FAVORITE_SELECT = `created_at, listings!inner(id, seller_id, title, price_mxn, original_price_mxn, status,
  want_count, listing_meetup_places(name, sort_order),
  listing_photos(storage_path, sort_order, width, height), cities(name),
  profiles!listings_seller_id_fkey(username, display_name, avatar_url))`;

export const HISTORY_SELECT = `viewed_at, listings!inner(id, seller_id, title, price_mxn, original_price_mxn,
  favorite_count, status, want_count, listing_meetup_places(name, sort_order),
  listing_photos(storage_path, sort_order, width, height), cities(name),
  profiles!listings_seller_id_fkey(username, display_name, avatar_url),
  listing_favorites(user_id))`;
