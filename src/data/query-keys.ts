import type { QueryClient, QueryKey } from '@tanstack/react-query';

type Id = string | null | undefined;

export const PROFILE_OVERVIEW_QUERY_KEY = 'profile-overview';

export const profileOverviewQueryKey = (userId: Id) =>
  [PROFILE_OVERVIEW_QUERY_KEY, userId] as const;

export const invalidateProfileOverview = (cache: QueryClient) =>
  cache.invalidateQueries({ queryKey: [PROFILE_OVERVIEW_QUERY_KEY] });

export const listingKeys = {
  all: ['listing'] as const,
  detail: (listingId: Id) => ['listing', listingId] as const,
};

export const INTEREST_TOPICS_KEY = ['interest-topics'] as const;

export const profileKeys = {
  all: ['profile'] as const,
  mine: (userId: Id) => ['profile', userId] as const,
  usernameStatus: (userId: Id) => ['username-change-status', userId] as const,
  activityCounts: (userId: Id) => ['profile-activity-counts', userId] as const,
};

export const publicProfileKeys = {
  all: ['public-profile'] as const,
  detail: (profileId: Id) => ['public-profile', profileId] as const,
  listings: (profileId: Id) => ['public-profile', profileId, 'listings'] as const,
  summaryAll: ['public-profile-summary'] as const,
  summary: (profileId: Id) => ['public-profile-summary', profileId] as const,
  header: (profileId: Id) => ['public-profile-header', profileId] as const,
  activityAll: ['public-profile-activity'] as const,
  activity: (profileId: Id) => ['public-profile-activity', profileId] as const,
};

export const myListingKeys = {
  all: ['my-listings'] as const,
  list: (userId: Id) => ['my-listings', userId] as const,
  drafts: (userId: Id) => ['my-listings', userId, 'drafts'] as const,
  draftsExist: (userId: Id) => ['my-listings', userId, 'drafts', 'exists'] as const,
};

export const chatKeys = {
  conversationsAll: ['conversations'] as const,
  conversations: (userId: Id) => ['conversations', userId] as const,
  conversation: (conversationId: Id) => ['conversation', conversationId] as const,
  aboutListing: (listingId: Id) => ['listing-conversation', listingId] as const,
  messagesAll: ['messages'] as const,
  messages: (conversationId: Id) => ['messages', conversationId] as const,
  unreadCountsAll: ['conversation-unread-counts'] as const,
  unreadCounts: (userId: Id) => ['conversation-unread-counts', userId] as const,
};

export const accountStatusKeys = {
  all: ['my-moderation-status'] as const,
  mine: (userId: Id) => ['my-moderation-status', userId] as const,
};

export const notificationKeys = {
  list: (userId: Id) => ['notifications', userId] as const,
  unreadCount: (userId: Id) => ['notifications-unread-count', userId] as const,
};

export const favoriteKeys = {
  all: ['favorites'] as const,
  list: (userId: Id) => ['favorites', userId] as const,
};

export const historyKeys = {
  all: ['view-history'] as const,
  list: (userId: Id) => ['view-history', userId] as const,
};

export const followKeys = {
  listAll: ['follow-list'] as const,
  list: (userId: Id, kind: string, profileId?: Id) =>
    ['follow-list', userId, kind, profileId ?? 'self'] as const,
  feedAll: ['following-feed'] as const,
  feed: (userId: Id) => ['following-feed', userId] as const,
};

export const offerKeys = {
  forListing: (userId: Id, listingId: Id) => ['listing-offer', userId, listingId] as const,
  acceptedForListing: (listingId: Id) => ['accepted-offers', listingId] as const,
};

export const saleKeys = {
  forConversation: (conversationId: Id) => ['conversation-sale', conversationId] as const,
};

export const reviewKeys = {
  stats: (profileId: Id) => ['review-stats', profileId] as const,
  facets: (profileId: Id) => ['review-facets', profileId] as const,
  receivedAll: ['profile-reviews'] as const,
  received: (profileId: Id, selection: { filter: string; tagId: number | null }) =>
    ['profile-reviews', profileId, selection.filter, selection.tagId] as const,
  writtenAll: ['written-reviews'] as const,
  written: (userId: Id) => ['written-reviews', userId] as const,
  detail: (saleId: Id) => ['sale-review-detail', saleId] as const,
  sale: (saleId: Id) => ['sale-review', saleId] as const,
  drafts: (saleId: Id) => ['my-review-draft', saleId] as const,
  draft: (saleId: Id, userId: Id) => ['my-review-draft', saleId, userId] as const,
  tags: ['review-tags'] as const,
};

export const handoffKeys = {
  forConversation: (conversationId: Id) =>
    ['listing-handoff', 'conversation', conversationId] as const,
};

export const transactionKeys = {
  list: (userId: Id, role: 'buyer' | 'seller') => ['transactions', userId, role] as const,
};

/** What lists reviews without an end, and isn't read again with the rest of a deal. */
export const REVIEW_LISTS: QueryKey[] = [
  reviewKeys.receivedAll,
  reviewKeys.writtenAll,
  publicProfileKeys.activityAll,
];

export const discoveryKeys = {
  searchAll: ['search-listings'] as const,
  homeAll: ['home-recommendations'] as const,
  similarAll: ['similar-listings'] as const,
  similar: (listingId: Id, lat?: number | null, lng?: number | null) =>
    ['similar-listings', listingId, lat ?? null, lng ?? null] as const,
  suggestedKeywordsAll: ['suggested-keywords'] as const,
  suggestedKeywords: (lat?: number | null, lng?: number | null) =>
    ['suggested-keywords', lat ?? null, lng ?? null] as const,
};

/** All feeds of listing cards; each entry is a list of pages. */
export const FEED_FAMILIES = [
  discoveryKeys.searchAll,
  discoveryKeys.homeAll,
  followKeys.feedAll,
  discoveryKeys.similarAll,
] as const;

export const presenceKeys = {
  all: ['user-presence'] as const,
  ofViewer: (userId: Id) => ['user-presence', userId] as const,
  forViewer: (userId: Id, userIds: string) => ['user-presence', userId, userIds] as const,
};
