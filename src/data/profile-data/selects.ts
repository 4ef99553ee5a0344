export const OWN_PROFILE_SELECT = `id, username, display_name, bio, avatar_url, background_theme, background_image_path,
  city_id, created_at, follower_count, following_count, cities(name, state_name),
  profile_interests(topic_id, sort_order, interest_topics(id, slug, name_es, name_en, icon))`;

export const PUBLIC_PROFILE_SELECT = `id, username, display_name, bio, avatar_url, background_theme, background_image_path,
  follower_count, following_count, cities(name, state_name),
  profile_interests(topic_id, sort_order, interest_topics(id, name_es, name_en))`;

export const PROFILE_LISTING_SELECT = `id, title, price_mxn, original_price_mxn, want_count, status, created_at,
  listing_photos(storage_path, sort_order, width, height)`;

export const PROFILE_HEADER_SELECT = 'username, follower_count, following_count';

export const INTEREST_SELECT = 'id, slug, name_es, name_en, icon';
