import type { QueryKey } from '@tanstack/react-query';
import type { Href } from 'expo-router';

import {
  accountStatusKeys,
  myListingKeys,
  PROFILE_OVERVIEW_QUERY_KEY,
  publicProfileKeys,
  REVIEW_LISTS,
} from '@/data/query-keys';

/** A field of a row or of a push; whatever is no text, or an empty one, counts as absent. */
export function readText(source: unknown, field: string) {
  const value = (source as Record<string, unknown> | null | undefined)?.[field];
  return typeof value === 'string' && value !== '' ? value : undefined;
}

/** What a notification is about. Pushes name the ids in camel case, rows by their columns. */
export function subjectOf(source: unknown) {
  const id = (name: string) => readText(source, `${name}Id`) ?? readText(source, `${name}_id`);
  return {
    type: readText(source, 'type'),
    conversationId: id('conversation'),
    actorId: id('actor'),
    listingId: id('listing'),
    saleId: id('sale'),
  };
}

type Target = ReturnType<typeof subjectOf> & {
  currentUserId: string | null;
  /** Whether the listing is still there to be read. */
  isReadable: boolean;
};

export type Subject = {
  /** Where a tap leads; without an address, to the list of notifications. */
  href: (target: Target) => Href | undefined;
  /** What is read again beside the deal and the pages of the ids that the news names. */
  refreshes: QueryKey[];
};

const page = (name: 'user' | 'sale' | 'listing' | 'chat', id?: string | null) =>
  id ? (`/${name}/${encodeURIComponent(id)}` as Href) : undefined;

const listingPage = ({ listingId }: Target) => page('listing', listingId);

const ACCOUNT = [accountStatusKeys.all, myListingKeys.all];

export const SUBJECTS = {
  chat: { href: ({ conversationId }) => page('chat', conversationId), refreshes: [] },
  sale: { href: () => '/transactions?role=seller', refreshes: [] },
  rating: { href: ({ currentUserId }) => page('user', currentUserId), refreshes: REVIEW_LISTS },
  reply: { href: ({ saleId }) => page('sale', saleId), refreshes: REVIEW_LISTS },
  follower: {
    href: ({ actorId }) => page('user', actorId),
    refreshes: [publicProfileKeys.all, [PROFILE_OVERVIEW_QUERY_KEY]],
  },
  listing: { href: listingPage, refreshes: [] },
  match: {
    href: (target) => (target.isReadable && listingPage(target)) || '/saved-searches',
    refreshes: [],
  },
  removal: { href: listingPage, refreshes: ACCOUNT },
  account: { href: () => '/account-status', refreshes: ACCOUNT },
  desk: { href: () => undefined, refreshes: [] },
} satisfies Record<string, Subject>;
