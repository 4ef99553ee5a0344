import type { QueryClient, QueryKey } from '@tanstack/react-query';

import { invalidate } from '@/data/invalidate';
import {
  accountStatusKeys,
  chatKeys,
  listingKeys,
  myListingKeys,
  PROFILE_OVERVIEW_QUERY_KEY,
  publicProfileKeys,
  REVIEW_LISTS,
} from '@/data/query-keys';
import { readAgain } from '@/data/read-again';

import type { NotificationType } from './record';
import { subjectOf } from './subject';

const ACCOUNT = [accountStatusKeys.all, myListingKeys.all];

const FAMILIES: Partial<Record<NotificationType, QueryKey[]>> = {
  review_received: REVIEW_LISTS,
  review_replied: REVIEW_LISTS,
  review_followup: REVIEW_LISTS,
  new_follower: [publicProfileKeys.all, [PROFILE_OVERVIEW_QUERY_KEY]],
  listing_removed: ACCOUNT,
  account_suspended: ACCOUNT,
  appeal_resolved: ACCOUNT,
};

/** Reads again what any notification may be about, apart from single pages. */
export function refreshAllSubjects(cache: QueryClient) {
  readAgain(cache, 'deal');
  invalidate(cache, [...new Set(Object.values(FAMILIES).flat())]);
}

/** Reads again what a notification or its push tells about, so that no page contradicts it. */
export function refreshSubject(cache: QueryClient, source: unknown) {
  const { type, conversationId, saleId, listingId, actorId } = subjectOf(source);
  if (conversationId || saleId) readAgain(cache, 'deal');
  invalidate(cache, [
    ...(FAMILIES[type as NotificationType] ?? []),
    ...(conversationId ? [chatKeys.messages(conversationId)] : []),
    ...(listingId ? [listingKeys.detail(listingId)] : []),
    ...(actorId ? [publicProfileKeys.header(actorId)] : []),
  ]);
}
