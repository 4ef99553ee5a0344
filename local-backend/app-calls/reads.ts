import type { completeDeal, Row } from '../test-deal';

export type Readers = 'everybody' | 'signed in' | 'parties' | 'buyer';

type Read = {
  name: string;
  readers: Readers;
  table: string;
  columns: string;
  narrow: (rows: Row) => PromiseLike<{ data: Row; error: { code: string } | null }>;
};

const CONVERSATION =
  'id, listing_id, buyer_id, seller_id, last_message_at, buyer_last_read_at, seller_last_read_at, listings(title, status, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!conversations_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!conversations_seller_id_fkey(id, username, display_name, avatar_url)';

export const MESSAGE =
  'id, conversation_id, sender_id, body, kind, offer_id, offer_event, review_id, handoff_id, handoff_event, location_lat, location_lng, location_label, location_address, image_storage_path, image_width, image_height, image_size_bytes, shared_listing_id, created_at, listing_offers(id, amount_mxn, status, buyer_id, seller_id, created_by, parent_offer_id, expires_at, created_at, responded_at), shared_listing:listings!messages_shared_listing_id_fkey(id, title, price_mxn, status, listing_photos(storage_path, sort_order)), listing_review:listing_reviews!messages_review_id_fkey(id, sale_id, rating, body, reviewer_id, reviewee_id, created_at, revealed_at, source)';

const SHOWN = ['active', 'sold'];
const DOWN = { ascending: false };
const newest = (rows: Row) => rows.order('created_at', DOWN);

/** Every read of a table that the app makes, as it sends it. */
export function readsAround(deal: Awaited<ReturnType<typeof completeDeal>>): Read[] {
  const { buyer, seller, listingId, otherListingId, conversationId, saleId } = deal;
  return [
    {
      name: 'own profile',
      readers: 'everybody',
      table: 'profiles',
      columns:
        'id, username, display_name, bio, avatar_url, background_theme, background_image_path, city_id, created_at, follower_count, following_count, cities(name, state_name), profile_interests(topic_id, sort_order, interest_topics(id, slug, name_es, name_en, icon))',
      narrow: (rows) => rows.eq('id', buyer.id).single(),
    },
    {
      name: 'public profile',
      readers: 'everybody',
      table: 'profiles',
      columns:
        'id, username, display_name, bio, avatar_url, background_theme, background_image_path, follower_count, following_count, cities(name, state_name), profile_interests(topic_id, sort_order, interest_topics(id, name_es, name_en))',
      narrow: (rows) => rows.eq('id', buyer.id).single(),
    },
    {
      name: 'profile header',
      readers: 'everybody',
      table: 'profiles',
      columns: 'username, follower_count, following_count',
      narrow: (rows) => rows.eq('id', seller.id).single(),
    },
    {
      name: 'interests',
      readers: 'everybody',
      table: 'interest_topics',
      columns: 'id, slug, name_es, name_en, icon',
      narrow: (rows) => rows.order('sort_order'),
    },
    {
      name: 'rating summary',
      readers: 'everybody',
      table: 'profile_review_stats',
      columns: 'profile_id, rating_count, rating_average, positive_count',
      narrow: (rows) => rows.eq('profile_id', seller.id).maybeSingle(),
    },
    {
      name: 'cities',
      readers: 'everybody',
      table: 'cities',
      columns: 'id, name, state_name, population',
      narrow: (rows) =>
        rows
          .order('population', { ascending: false, nullsFirst: false })
          .order('id')
          .range(1000, 1999),
    },
    {
      name: 'categories',
      readers: 'everybody',
      table: 'categories',
      columns: 'id, slug, name_es, name_en, kind, short_es, short_en',
      narrow: (rows) => rows.order('sort_order'),
    },
    {
      name: 'subcategories',
      readers: 'everybody',
      table: 'subcategories',
      columns: 'id, slug, name_es, name_en, is_selectable',
      narrow: (rows) => rows.eq('category_id', 1).order('sort_order'),
    },
    {
      name: 'item types',
      readers: 'everybody',
      table: 'item_types',
      columns: 'id, slug, name_es, name_en',
      narrow: (rows) => rows.eq('subcategory_id', 204).order('sort_order'),
    },
    {
      name: 'brands',
      readers: 'everybody',
      table: 'brands',
      columns: 'id, slug, name_es',
      narrow: (rows) => rows.eq('subcategory_id', 204).order('sort_order'),
    },
    {
      name: 'review tags',
      readers: 'everybody',
      table: 'review_tags',
      columns: 'id, slug, name_es, name_en, applies_to, sentiment, sort_order',
      narrow: (rows) => rows.order('sort_order'),
    },
    {
      name: 'listing page',
      readers: 'everybody',
      table: 'listings',
      columns:
        'id, seller_id, title, description, price_mxn, original_price_mxn, favorite_count, view_count, want_count, category_id, subcategory_id, item_type_id, brand_id, brand_other, condition, offers_in_person, offers_shipping, status, city_id, draft_data, created_at, listing_photos(id, storage_path, sort_order, width, height), listing_meetup_places(id, provider, place_id, name, address, lat, lng, sort_order), categories(name_es, name_en), subcategories(name_es, name_en, is_selectable), item_types(name_es, name_en), brands(name_es), cities(name, state_name), profiles!listings_seller_id_fkey(id, username, display_name, avatar_url, created_at, phone_verified_at, profile_response_stats(responded_count, median_response_seconds))',
      narrow: (rows) => rows.eq('id', listingId).single(),
    },
    {
      name: 'own listings',
      readers: 'everybody',
      table: 'listings',
      columns:
        'id, title, price_mxn, original_price_mxn, want_count, status, condition, created_at, bumped_at, listing_photos(storage_path, sort_order, width, height)',
      narrow: (rows) => newest(rows.eq('seller_id', seller.id).neq('status', 'deleted')),
    },
    {
      name: "a seller's other listings",
      readers: 'everybody',
      table: 'listings',
      columns:
        'id, title, price_mxn, original_price_mxn, status, listing_photos(storage_path, sort_order), cities(name)',
      narrow: (rows) =>
        newest(
          rows
            .eq('seller_id', seller.id)
            .in('status', SHOWN)
            .neq('id', otherListingId)
            .order('status'),
        ).limit(6),
    },
    {
      name: 'last listing',
      readers: 'everybody',
      table: 'listings',
      columns:
        'city_id, offers_in_person, offers_shipping, listing_meetup_places(provider, place_id, name, address, lat, lng, sort_order)',
      narrow: (rows) =>
        newest(rows.eq('seller_id', seller.id).neq('status', 'draft')).limit(1).maybeSingle(),
    },
    {
      name: "a profile's listings",
      readers: 'everybody',
      table: 'listings',
      columns:
        'id, title, price_mxn, original_price_mxn, want_count, status, created_at, listing_photos(storage_path, sort_order, width, height)',
      narrow: (rows) =>
        newest(rows.eq('seller_id', seller.id).in('status', SHOWN)).order('id', DOWN).limit(30),
    },
    {
      name: 'reviews written',
      readers: 'signed in',
      table: 'listing_reviews',
      columns:
        'id, sale_id, listing_id, rating, body, created_at, updated_at, revealed_at, source, reply_body, replied_at, reply_updated_at, followup_body, followup_at, followup_updated_at, reviewer_id, reviewee_id, sale:listing_sales!listing_reviews_sale_id_fkey(buyer_id), listings(title), reviewee:profiles!listing_reviews_reviewee_id_fkey(id, username, display_name, avatar_url), listing_review_photos(id, storage_path, width, height, sort_order), listing_review_tags(review_tags(id, slug, name_es, name_en, sort_order))',
      narrow: (rows) => newest(rows.eq('reviewer_id', buyer.id)).range(0, 19),
    },
    {
      name: 'own review',
      readers: 'everybody',
      table: 'listing_reviews',
      columns:
        'id, rating, body, created_at, listing_review_photos(id, storage_path, width, height, sort_order), listing_review_tags(tag_id)',
      narrow: (rows) => rows.eq('sale_id', saleId).eq('reviewer_id', buyer.id).maybeSingle(),
    },
    {
      name: 'presence',
      readers: 'signed in',
      table: 'user_presence',
      columns: 'user_id, last_seen_at, online_until',
      narrow: (rows) => rows.in('user_id', [seller.id, buyer.id]),
    },
    {
      name: 'favorites',
      readers: 'buyer',
      table: 'listing_favorites',
      columns:
        'created_at, listings!inner(id, seller_id, title, price_mxn, original_price_mxn, status, want_count, listing_meetup_places(name, sort_order), listing_photos(storage_path, sort_order, width, height), cities(name), profiles!listings_seller_id_fkey(username, display_name, avatar_url))',
      narrow: (rows) => newest(rows.eq('user_id', buyer.id).in('listings.status', SHOWN)),
    },
    {
      name: 'history',
      readers: 'buyer',
      table: 'listing_view_history',
      columns:
        'viewed_at, listings!inner(id, seller_id, title, price_mxn, original_price_mxn, favorite_count, status, want_count, listing_meetup_places(name, sort_order), listing_photos(storage_path, sort_order, width, height), cities(name), profiles!listings_seller_id_fkey(username, display_name, avatar_url), listing_favorites(user_id))',
      narrow: (rows) =>
        rows.eq('user_id', buyer.id).in('listings.status', SHOWN).order('viewed_at', DOWN),
    },
    {
      name: 'saved searches',
      readers: 'buyer',
      table: 'saved_searches',
      columns: '*, cities(name, state_name)',
      narrow: (rows) => newest(rows),
    },
    {
      name: 'following',
      readers: 'buyer',
      table: 'user_follows',
      columns: 'following_id',
      narrow: (rows) =>
        rows.eq('follower_id', buyer.id).eq('following_id', seller.id).maybeSingle(),
    },
    {
      name: 'blocked people',
      readers: 'buyer',
      table: 'blocked_users',
      columns:
        'blocked_id, created_at, profiles!blocked_users_blocked_id_fkey(username, display_name, avatar_url)',
      narrow: (rows) => newest(rows.eq('blocker_id', buyer.id)),
    },
    {
      name: 'push settings',
      readers: 'buyer',
      table: 'push_preferences',
      columns: 'messages, offers, reviews, follows, wishlist, engagement',
      narrow: (rows) => rows.eq('user_id', buyer.id).maybeSingle(),
    },
    {
      name: 'privacy settings',
      readers: 'buyer',
      table: 'privacy_preferences',
      columns: 'follow_lists_public',
      narrow: (rows) => rows.eq('user_id', buyer.id).maybeSingle(),
    },
    {
      name: 'hidden tips',
      readers: 'buyer',
      table: 'guidance_dismissals',
      columns: 'dismissed',
      narrow: (rows) => rows.eq('user_id', buyer.id).maybeSingle(),
    },
    {
      name: 'devices',
      readers: 'buyer',
      table: 'push_tokens',
      columns: 'token',
      narrow: (rows) => rows,
    },
    {
      name: 'notifications',
      readers: 'buyer',
      table: 'notifications',
      columns:
        'id, type, actor_id, listing_id, conversation_id, sale_id, title, body, params, read_at, created_at, actor:profiles!notifications_actor_id_fkey(id, username, display_name, avatar_url), listings(id, listing_photos(storage_path, sort_order))',
      narrow: (rows) => newest(rows.eq('user_id', buyer.id)).range(0, 19),
    },
    {
      name: 'one chat',
      readers: 'parties',
      table: 'conversations',
      columns: CONVERSATION,
      narrow: (rows) => rows.eq('id', conversationId).maybeSingle(),
    },
    {
      name: 'list of chats',
      readers: 'parties',
      table: 'conversations',
      columns: `${CONVERSATION}, messages(body, kind, sender_id, created_at), listing_handoffs(status, buyer_id, seller_id)`,
      narrow: (rows) =>
        rows
          .order('last_message_at', DOWN)
          .order('created_at', { ...DOWN, referencedTable: 'messages' })
          .limit(1, { referencedTable: 'messages' }),
    },
    {
      name: 'chat about a listing',
      readers: 'parties',
      table: 'conversations',
      columns: 'id',
      narrow: (rows) => rows.eq('listing_id', listingId).eq('buyer_id', buyer.id).maybeSingle(),
    },
    {
      name: 'banner of a message',
      readers: 'parties',
      table: 'conversations',
      columns:
        'id, buyer_id, seller_id, listings(listing_photos(storage_path, sort_order)), buyer:profiles!conversations_buyer_id_fkey(id, display_name, username, avatar_url), seller:profiles!conversations_seller_id_fkey(id, display_name, username, avatar_url)',
      narrow: (rows) => rows.eq('id', conversationId).maybeSingle(),
    },
    {
      name: 'messages',
      readers: 'parties',
      table: 'messages',
      columns: MESSAGE,
      narrow: (rows) =>
        newest(rows.eq('conversation_id', conversationId)).order('id', DOWN).limit(50),
    },
    {
      name: 'images of a chat',
      readers: 'parties',
      table: 'messages',
      columns: 'id, image_storage_path, image_width, image_height, created_at',
      narrow: (rows) =>
        rows
          .eq('conversation_id', conversationId)
          .eq('kind', 'image')
          .not('image_storage_path', 'is', null)
          .order('created_at')
          .order('id')
          .range(0, 499),
    },
    {
      name: 'latest offer',
      readers: 'parties',
      table: 'listing_offers',
      columns: 'id, conversation_id, status, amount_mxn, created_by, expires_at, created_at',
      narrow: (rows) =>
        newest(rows.eq('listing_id', listingId).eq('buyer_id', buyer.id)).limit(1).maybeSingle(),
    },
    {
      name: 'accepted offers',
      readers: 'parties',
      table: 'listing_offers',
      columns:
        'id, amount_mxn, buyer_id, conversation_id, created_at, responded_at, buyer:profiles!listing_offers_buyer_id_fkey(id, username, display_name, avatar_url)',
      narrow: (rows) =>
        rows
          .eq('listing_id', listingId)
          .eq('status', 'accepted')
          .order('responded_at', { ...DOWN, nullsFirst: false }),
    },
    {
      name: 'hand-off of a chat',
      readers: 'parties',
      table: 'listing_handoffs',
      columns:
        'id, listing_id, offer_id, conversation_id, seller_id, buyer_id, status, created_at, delivered_at, confirmed_at, cancelled_at, offer:listing_offers!listing_handoffs_offer_id_fkey(amount_mxn)',
      narrow: (rows) => newest(rows.eq('conversation_id', conversationId)).limit(1).maybeSingle(),
    },
    {
      name: 'purchases under way',
      readers: 'parties',
      table: 'listing_handoffs',
      columns:
        'id, listing_id, conversation_id, buyer_id, seller_id, status, created_at, delivered_at, offer:listing_offers!listing_handoffs_offer_id_fkey(amount_mxn), listing:listings!listing_handoffs_listing_id_fkey(id, title, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!listing_handoffs_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_handoffs_seller_id_fkey(id, username, display_name, avatar_url)',
      narrow: (rows) =>
        newest(rows.eq('buyer_id', buyer.id).in('status', ['arranging', 'awaiting_buyer'])),
    },
    {
      name: 'purchases',
      readers: 'parties',
      table: 'listing_sales',
      columns:
        'id, listing_id, conversation_id, buyer_id, seller_id, sold_at, review_window_started_at, offer:listing_offers!listing_sales_offer_id_fkey(amount_mxn), listing:listings!listing_sales_listing_id_fkey(id, title, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!listing_sales_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_sales_seller_id_fkey(id, username, display_name, avatar_url), listing_reviews(id, reviewer_id, rating, created_at, updated_at, source)',
      narrow: (rows) => rows.eq('buyer_id', buyer.id).order('sold_at', DOWN),
    },
    {
      name: 'sale of a chat',
      readers: 'parties',
      table: 'listing_sales',
      columns:
        'id, listing_id, buyer_id, seller_id, sold_at, review_window_started_at, listing_reviews(id, reviewer_id, reviewee_id, rating, body, created_at, updated_at, source)',
      narrow: (rows) => rows.eq('conversation_id', conversationId).maybeSingle(),
    },
    {
      name: 'sale to rate',
      readers: 'parties',
      table: 'listing_sales',
      columns:
        'id, listing_id, buyer_id, seller_id, sold_at, review_window_started_at, listings(title), buyer:profiles!listing_sales_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!listing_sales_seller_id_fkey(id, username, display_name, avatar_url), listing_reviews(id, reviewer_id, reviewee_id, rating, body, created_at, updated_at, source)',
      narrow: (rows) => rows.eq('id', saleId).maybeSingle(),
    },
  ];
}
