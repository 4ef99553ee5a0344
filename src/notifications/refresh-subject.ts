import type { QueryClient, QueryKey } from '@tanstack/react-query';

import { invalidate } from '@/data/invalidate';
import {
  accountStatusKeys,
  chatKeys,
  listingKeys,
  myListingKeys,
  offerKeys,
  PROFILE_OVERVIEW_QUERY_KEY,
  publicProfileKeys,
  REVIEW_VIEWS,
  saleKeys,
  transactionKeys,
} from '@/data/query-keys';

import type { NotificationType } from './record';
import { subjectOf } from './subject';

const REVIEWS = [...REVIEW_VIEWS, publicProfileKeys.activityAll];
const ACCOUNT = [accountStatusKeys.all, myListingKeys.all];

const FAMILIES: Partial<Record<NotificationType, QueryKey[]>> = {
  offer_accepted: [offerKeys.acceptedAll, offerKeys.all, chatKeys.conversationsAll],
  listing_sold: [
    saleKeys.conversationsAll,
    offerKeys.acceptedAll,
    chatKeys.conversationsAll,
    transactionKeys.all,
  ],
  review_received: REVIEWS,
  review_replied: REVIEWS,
  review_followup: REVIEWS,
  new_follower: [publicProfileKeys.all, [PROFILE_OVERVIEW_QUERY_KEY]],
  listing_removed: ACCOUNT,
  account_suspended: ACCOUNT,
  appeal_resolved: ACCOUNT,
};

/** What any notification may be about, apart from single pages. */
export const SUBJECT_FAMILIES = [...new Set(Object.values(FAMILIES).flat())];

/** Reads again what a notification or its push tells about, so that no page contradicts it. */
export function refreshSubject(cache: QueryClient, source: unknown) {
  const { type, conversationId, listingId, actorId } = subjectOf(source);
  invalidate(cache, [
    ...(FAMILIES[type as NotificationType] ?? []),
    ...(conversationId
      ? [chatKeys.conversation(conversationId), chatKeys.messages(conversationId)]
      : []),
    ...(listingId ? [listingKeys.detail(listingId)] : []),
    ...(actorId ? [publicProfileKeys.header(actorId)] : []),
  ]);
}
