export const LISTING_SELECT = `id, seller_id, title, description, price_mxn, original_price_mxn,
  favorite_count, view_count, want_count, category_id, subcategory_id, item_type_id, brand_id,
  brand_other, condition, offers_in_person, offers_shipping, status, city_id, draft_data, created_at,
  listing_photos(id, storage_path, sort_order, width, height),
  listing_meetup_places(id, provider, place_id, name, address, lat, lng, sort_order),
  categories(name_es, name_en),
  subcategories(name_es, name_en, is_selectable),
  item_types(name_es, name_en),
  brands(name_es),
  cities(name, state_name),
  profiles!listings_seller_id_fkey(id, username, display_name, avatar_url, created_at,
    phone_verified_at, profile_response_stats(responded_count, median_response_seconds))`;

export const OWN_LISTING_SELECT = `id, title, price_mxn, original_price_mxn, want_count, status, condition,
  created_at, bumped_at, listing_photos(storage_path, sort_order, width, height)`;

export const SELLER_LISTING_SELECT = `id, title, price_mxn, original_price_mxn, status,
  listing_photos(storage_path, sort_order), cities(name)`;

export const LAST_LISTING_SELECT = `city_id, offers_in_person, offers_shipping,
  listing_meetup_places(provider, place_id, name, address, lat, lng, sort_order)`;
