import {
  CONVERSATION_LIST_SELECT,
  CONVERSATION_SELECT,
  IMAGE_MESSAGE_SELECT,
  MESSAGE_SELECT,
} from '../../src/data/conversations/records';
import {
  LAST_LISTING_SELECT,
  LISTING_SELECT,
  OWN_LISTING_SELECT,
  SELLER_LISTING_SELECT,
} from '../../src/data/listings/selects';
import { CITY_SELECT } from '../../src/data/location/selects';
import { PRESENCE_SELECT } from '../../src/data/presence/selects';
import {
  INTEREST_SELECT,
  OWN_PROFILE_SELECT,
  PROFILE_HEADER_SELECT,
  PROFILE_LISTING_SELECT,
  PUBLIC_PROFILE_SELECT,
} from '../../src/data/profile-data/selects';
import {
  BRAND_SELECT,
  CATEGORY_SELECT,
  ITEM_TYPE_SELECT,
  SUBCATEGORY_SELECT,
} from '../../src/data/taxonomy/selects';
import {
  ACCEPTED_OFFER_SELECT,
  CHAT_SALE_SELECT,
  CLOSED_DEAL_SELECT,
  HANDOFF_SELECT,
  LATEST_OFFER_SELECT,
  OPEN_DEAL_SELECT,
  OWN_REVIEW_SELECT,
  REVIEW_STATS_SELECT,
  REVIEW_TAG_SELECT,
  SALE_TO_RATE_SELECT,
  WRITTEN_REVIEW_SELECT,
} from '../../src/deals/selects';
import { FAVORITE_SELECT, HISTORY_SELECT } from '../../src/listing-cards/selects';
import { BLOCKED_USER_SELECT } from '../../src/moderation/data/selects';
import {
  MESSAGE_BANNER_SELECT,
  NOTIFICATION_SELECT,
  PUSH_PREFERENCES_SELECT,
} from '../../src/notifications/selects';
import { SAVED_SEARCH_SELECT } from '../../src/search/saved/selects';
import type { completeDeal, Row } from '../test-deal';

export type Readers = 'everybody' | 'signed in' | 'parties' | 'buyer';

type Read = {
  name: string;
  readers: Readers;
  table: string;
  columns: string;
  narrow: (rows: Row) => PromiseLike<{ data: Row; error: { code: string } | null }>;
};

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
      columns: OWN_PROFILE_SELECT,
      narrow: (rows) => rows.eq('id', buyer.id).single(),
    },
    {
      name: 'public profile',
      readers: 'everybody',
      table: 'profiles',
      columns: PUBLIC_PROFILE_SELECT,
      narrow: (rows) => rows.eq('id', buyer.id).single(),
    },
    {
      name: 'profile header',
      readers: 'everybody',
      table: 'profiles',
      columns: PROFILE_HEADER_SELECT,
      narrow: (rows) => rows.eq('id', seller.id).single(),
    },
    {
      name: 'interests',
      readers: 'everybody',
      table: 'interest_topics',
      columns: INTEREST_SELECT,
      narrow: (rows) => rows.order('sort_order'),
    },
    {
      name: 'rating summary',
      readers: 'everybody',
      table: 'profile_review_stats',
      columns: REVIEW_STATS_SELECT,
      narrow: (rows) => rows.eq('profile_id', seller.id).maybeSingle(),
    },
    {
      name: 'cities',
      readers: 'everybody',
      table: 'cities',
      columns: CITY_SELECT,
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
      columns: CATEGORY_SELECT,
      narrow: (rows) => rows.order('sort_order'),
    },
    {
      name: 'subcategories',
      readers: 'everybody',
      table: 'subcategories',
      columns: SUBCATEGORY_SELECT,
      narrow: (rows) => rows.eq('category_id', 1).order('sort_order'),
    },
    {
      name: 'item types',
      readers: 'everybody',
      table: 'item_types',
      columns: ITEM_TYPE_SELECT,
      narrow: (rows) => rows.eq('subcategory_id', 204).order('sort_order'),
    },
    {
      name: 'brands',
      readers: 'everybody',
      table: 'brands',
      columns: BRAND_SELECT,
      narrow: (rows) => rows.eq('subcategory_id', 204).order('sort_order'),
    },
    {
      name: 'review tags',
      readers: 'everybody',
      table: 'review_tags',
      columns: REVIEW_TAG_SELECT,
      narrow: (rows) => rows.order('sort_order'),
    },
    {
      name: 'listing page',
      readers: 'everybody',
      table: 'listings',
      columns: LISTING_SELECT,
      narrow: (rows) => rows.eq('id', listingId).single(),
    },
    {
      name: 'own listings',
      readers: 'everybody',
      table: 'listings',
      columns: OWN_LISTING_SELECT,
      narrow: (rows) => newest(rows.eq('seller_id', seller.id).neq('status', 'deleted')),
    },
    {
      name: "a seller's other listings",
      readers: 'everybody',
      table: 'listings',
      columns: SELLER_LISTING_SELECT,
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
      columns: LAST_LISTING_SELECT,
      narrow: (rows) =>
        newest(rows.eq('seller_id', seller.id).neq('status', 'draft')).limit(1).maybeSingle(),
    },
    {
      name: "a profile's listings",
      readers: 'everybody',
      table: 'listings',
      columns: PROFILE_LISTING_SELECT,
      narrow: (rows) =>
        newest(rows.eq('seller_id', seller.id).in('status', SHOWN)).order('id', DOWN).limit(30),
    },
    {
      name: 'reviews written',
      readers: 'signed in',
      table: 'listing_reviews',
      columns: WRITTEN_REVIEW_SELECT,
      narrow: (rows) => newest(rows.eq('reviewer_id', buyer.id)).range(0, 19),
    },
    {
      name: 'own review',
      readers: 'everybody',
      table: 'listing_reviews',
      columns: OWN_REVIEW_SELECT,
      narrow: (rows) => rows.eq('sale_id', saleId).eq('reviewer_id', buyer.id).maybeSingle(),
    },
    {
      name: 'presence',
      readers: 'signed in',
      table: 'user_presence',
      columns: PRESENCE_SELECT,
      narrow: (rows) => rows.in('user_id', [seller.id, buyer.id]),
    },
    {
      name: 'favorites',
      readers: 'buyer',
      table: 'listing_favorites',
      columns: FAVORITE_SELECT,
      narrow: (rows) => newest(rows.eq('user_id', buyer.id).in('listings.status', SHOWN)),
    },
    {
      name: 'history',
      readers: 'buyer',
      table: 'listing_view_history',
      columns: HISTORY_SELECT,
      narrow: (rows) =>
        rows.eq('user_id', buyer.id).in('listings.status', SHOWN).order('viewed_at', DOWN),
    },
    {
      name: 'saved searches',
      readers: 'buyer',
      table: 'saved_searches',
      columns: SAVED_SEARCH_SELECT,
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
      columns: BLOCKED_USER_SELECT,
      narrow: (rows) => newest(rows.eq('blocker_id', buyer.id)),
    },
    {
      name: 'push settings',
      readers: 'buyer',
      table: 'push_preferences',
      columns: PUSH_PREFERENCES_SELECT,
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
      columns: NOTIFICATION_SELECT,
      narrow: (rows) => newest(rows.eq('user_id', buyer.id)).range(0, 19),
    },
    {
      name: 'one chat',
      readers: 'parties',
      table: 'conversations',
      columns: CONVERSATION_SELECT,
      narrow: (rows) => rows.eq('id', conversationId).maybeSingle(),
    },
    {
      name: 'list of chats',
      readers: 'parties',
      table: 'conversations',
      columns: CONVERSATION_LIST_SELECT,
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
      columns: MESSAGE_BANNER_SELECT,
      narrow: (rows) => rows.eq('id', conversationId).maybeSingle(),
    },
    {
      name: 'messages',
      readers: 'parties',
      table: 'messages',
      columns: MESSAGE_SELECT,
      narrow: (rows) =>
        newest(rows.eq('conversation_id', conversationId)).order('id', DOWN).limit(50),
    },
    {
      name: 'images of a chat',
      readers: 'parties',
      table: 'messages',
      columns: IMAGE_MESSAGE_SELECT,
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
      columns: LATEST_OFFER_SELECT,
      narrow: (rows) =>
        newest(rows.eq('listing_id', listingId).eq('buyer_id', buyer.id)).limit(1).maybeSingle(),
    },
    {
      name: 'accepted offers',
      readers: 'parties',
      table: 'listing_offers',
      columns: ACCEPTED_OFFER_SELECT,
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
      columns: HANDOFF_SELECT,
      narrow: (rows) => newest(rows.eq('conversation_id', conversationId)).limit(1).maybeSingle(),
    },
    {
      name: 'purchases under way',
      readers: 'parties',
      table: 'listing_handoffs',
      columns: OPEN_DEAL_SELECT,
      narrow: (rows) =>
        newest(rows.eq('buyer_id', buyer.id).in('status', ['arranging', 'awaiting_buyer'])),
    },
    {
      name: 'purchases',
      readers: 'parties',
      table: 'listing_sales',
      columns: CLOSED_DEAL_SELECT,
      narrow: (rows) => rows.eq('buyer_id', buyer.id).order('sold_at', DOWN),
    },
    {
      name: 'sale of a chat',
      readers: 'parties',
      table: 'listing_sales',
      columns: CHAT_SALE_SELECT,
      narrow: (rows) => rows.eq('conversation_id', conversationId).maybeSingle(),
    },
    {
      name: 'sale to rate',
      readers: 'parties',
      table: 'listing_sales',
      columns: SALE_TO_RATE_SELECT,
      narrow: (rows) => rows.eq('id', saleId).maybeSingle(),
    },
  ];
}
