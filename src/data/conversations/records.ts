import type { ProfileRef } from '@/data/format';

export const CONVERSATION_SELECT =
  'id, listing_id, buyer_id, seller_id, last_message_at, buyer_last_read_at, seller_last_read_at, listings(title, status, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!conversations_buyer_id_fkey(id, username, display_name, avatar_url), seller:profiles!conversations_seller_id_fkey(id, username, display_name, avatar_url)';

export const CONVERSATION_LIST_SELECT =
  `${CONVERSATION_SELECT}, messages(body, kind, sender_id, created_at), listing_handoffs(status, buyer_id, seller_id)` as const;

export const MESSAGE_SELECT =
  'id, conversation_id, sender_id, body, kind, offer_id, offer_event, review_id, handoff_id, handoff_event, location_lat, location_lng, location_label, location_address, image_storage_path, image_width, image_height, image_size_bytes, shared_listing_id, created_at, listing_offers(id, amount_mxn, status, buyer_id, seller_id, created_by, parent_offer_id, expires_at, created_at, responded_at), shared_listing:listings!messages_shared_listing_id_fkey(id, title, price_mxn, status, listing_photos(storage_path, sort_order)), listing_review:listing_reviews!messages_review_id_fkey(id, sale_id, rating, body, reviewer_id, reviewee_id, created_at, revealed_at, source)';

export const IMAGE_MESSAGE_SELECT = 'id, image_storage_path, image_width, image_height, created_at';

export const MAX_MESSAGE_LENGTH = 1000;

/** A listing as a conversation or a message carries it. */
export type ListingEmbed = {
  title: string | null;
  status: string;
  price_mxn: number | null;
  listing_photos: { storage_path: string; sort_order: number }[];
};

/** A chat about one listing between its seller and one buyer. */
export type Conversation = {
  id: string;
  listing_id: string;
  buyer_id: string;
  seller_id: string;
  last_message_at: string;
  buyer_last_read_at: string;
  seller_last_read_at: string;
  /** Null when the listing can't be read. */
  listings: ListingEmbed | null;
  buyer: ProfileRef;
  seller: ProfileRef;
};

export type ConversationListRow = Conversation & {
  /** The newest message, if there is any. */
  messages: Pick<Message, 'body' | 'kind' | 'sender_id' | 'created_at'>[];
  listing_handoffs: { status: string; buyer_id: string; seller_id: string }[];
};

export type OfferEmbed = {
  id: string;
  amount_mxn: number;
  status: string;
  buyer_id: string;
  seller_id: string;
  created_by: string;
  parent_offer_id: string | null;
  expires_at: string | null;
  created_at: string;
  responded_at: string | null;
};

export type ReviewEmbed = {
  id: string;
  sale_id: string;
  rating: number;
  body: string | null;
  reviewer_id: string;
  reviewee_id: string;
  created_at: string;
  revealed_at: string | null;
  source: string;
};

export type Message = {
  id: string;
  conversation_id: string;
  sender_id: string;
  body: string;
  /** text, image, location and listing are sent by people; offer, review and handoff by the backend. */
  kind: string;
  offer_id: string | null;
  offer_event: string | null;
  review_id: string | null;
  handoff_id: string | null;
  handoff_event: string | null;
  location_lat: number | null;
  location_lng: number | null;
  location_label: string | null;
  location_address: string | null;
  image_storage_path: string | null;
  image_width: number | null;
  image_height: number | null;
  image_size_bytes: number | null;
  shared_listing_id: string | null;
  created_at: string;
  listing_offers: OfferEmbed | null;
  shared_listing: (ListingEmbed & { id: string }) | null;
  /** Null while the review is hidden. */
  listing_review: ReviewEmbed | null;
  /** The last three are on drafts only. */
  localStatus?: 'pending' | 'failed';
  localUri?: string;
  /** The id that the message will have once it is stored. */
  storedId?: string;
};

type Parties = Pick<Conversation, 'buyer_id' | 'seller_id' | 'buyer' | 'seller'>;

/** Whom this person is talking to. */
export const otherParty = (conversation: Parties, userId: string | null) =>
  conversation.buyer_id === userId
    ? { ...conversation.seller, id: conversation.seller_id }
    : { ...conversation.buyer, id: conversation.buyer_id };
