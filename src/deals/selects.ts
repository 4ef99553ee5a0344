export const OPEN_DEAL_SELECT =
  'id, listing_id, conversation_id, buyer_id, seller_id, status, created_at, delivered_at, offer:listing_offers!listing_handoffs_offer_id_fkey(amount_mxn), listing:listings!listing_handoffs_listing_id_fkey(id, title, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!listing_handoffs_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_handoffs_seller_id_fkey(id, username, display_name, avatar_url)';

export const CLOSED_DEAL_SELECT =
  'id, listing_id, conversation_id, buyer_id, seller_id, sold_at, review_window_started_at, offer:listing_offers!listing_sales_offer_id_fkey(amount_mxn), listing:listings!listing_sales_listing_id_fkey(id, title, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!listing_sales_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_sales_seller_id_fkey(id, username, display_name, avatar_url), listing_reviews(id, reviewer_id, rating, created_at, updated_at, source)';

export const LATEST_OFFER_SELECT =
  'id, conversation_id, status, amount_mxn, created_by, expires_at, created_at';

export const ACCEPTED_OFFER_SELECT =
  'id, amount_mxn, buyer_id, conversation_id, created_at, responded_at, buyer:profiles!listing_offers_buyer_id_fkey(id, username, display_name, avatar_url)';

export const HANDOFF_SELECT =
  'id, listing_id, offer_id, conversation_id, seller_id, buyer_id, status, created_at, delivered_at, confirmed_at, cancelled_at, offer:listing_offers!listing_handoffs_offer_id_fkey(amount_mxn)';

export const CHAT_SALE_SELECT =
  'id, listing_id, buyer_id, seller_id, sold_at, review_window_started_at, listing_reviews(id, reviewer_id, reviewee_id, rating, body, created_at, updated_at, source)';

export const SALE_TO_RATE_SELECT =
  'id, listing_id, buyer_id, seller_id, sold_at, review_window_started_at, listings(title), buyer:profiles!listing_sales_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_sales_seller_id_fkey(id, username, display_name, avatar_url), listing_reviews(id, reviewer_id, reviewee_id, rating, body, created_at, updated_at, source)';

export const OWN_REVIEW_SELECT =
  'id, rating, body, created_at, listing_review_photos(id, storage_path, width, height, sort_order), listing_review_tags(tag_id)';

export const WRITTEN_REVIEW_SELECT =
  'id, sale_id, listing_id, rating, body, created_at, updated_at, revealed_at, source, reply_body, replied_at, reply_updated_at, followup_body, followup_at, followup_updated_at, reviewer_id, reviewee_id, sale:listing_sales!listing_reviews_sale_id_fkey(buyer_id), listings(title), reviewee:profiles!listing_reviews_reviewee_id_fkey(id, username, display_name, avatar_url), listing_review_photos(id, storage_path, width, height, sort_order), listing_review_tags(review_tags(id, slug, name_es, name_en, sentiment, sort_order))';

export const REVIEW_STATS_SELECT = 'profile_id, rating_count, rating_average, positive_count';

export const REVIEW_TAG_SELECT = 'id, slug, name_es, name_en, applies_to, sentiment, sort_order';
