import type { QueryClient } from '@tanstack/react-query';

import { invalidate } from '@/data/invalidate';
import { chatKeys, listingKeys, publicProfileKeys } from '@/data/query-keys';
import { readAgain } from '@/data/read-again';

import { newsSubject } from './presentation';
import { subjectOf, SUBJECTS } from './subject';

/** Reads again what any notification may be about, apart from single pages. */
export const refreshAllSubjects = (cache: QueryClient) =>
  readAgain(
    cache,
    'deal',
    Object.values(SUBJECTS).flatMap(({ refreshes }) => refreshes),
  );

/** Reads again what a notification or its push tells about, so that no page contradicts it. */
export function refreshSubject(cache: QueryClient, source: unknown) {
  const { type, conversationId, saleId, listingId, actorId } = subjectOf(source);
  const families = [
    ...newsSubject(type).refreshes,
    ...(conversationId ? [chatKeys.messages(conversationId)] : []),
    ...(listingId ? [listingKeys.detail(listingId)] : []),
    ...(actorId ? [publicProfileKeys.header(actorId)] : []),
  ];
  if (conversationId || saleId) readAgain(cache, 'deal', families);
  else invalidate(cache, families);
}
