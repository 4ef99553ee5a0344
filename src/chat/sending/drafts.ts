import { skipToken, useQuery, type QueryClient } from '@tanstack/react-query';

import type { Message } from '@/data/conversations/records';
import { releaseImageUri } from '@/data/media/image-uri';
import type { LocalImage } from '@/data/media/local-image';
import type { PickedPlace } from '@/data/places/places';
import { queryClient } from '@/data/query-client';
import { newUuid } from '@/data/uuid';
import { warnBeforeUnload } from '@/ui/warn-before-unload';

import { readNewestStored } from '../live/arrivals';

export type SendPayload =
  | { kind: 'text'; body: string }
  | { kind: 'location'; place: PickedPlace }
  | { kind: 'image'; image: LocalImage };

/** A message on its way, with all that is needed to send it again. */
export type Draft = Message & {
  storedId: string;
  payload: SendPayload;
  /** The message that was the newest when this one was written; null for a thread's first. */
  after: string | null;
};

const NO_DRAFTS: Draft[] = [];

const EMPTY_COLUMNS = {
  offer_id: null,
  offer_event: null,
  review_id: null,
  handoff_id: null,
  handoff_event: null,
  location_lat: null,
  location_lng: null,
  location_label: null,
  location_address: null,
  image_storage_path: null,
  image_width: null,
  image_height: null,
  image_size_bytes: null,
  shared_listing_id: null,
  listing_offers: null,
  shared_listing: null,
  listing_review: null,
};

let draftCounter = 0;

// Apart from the history, so that no read takes a draft away; in the cache, so that none outlasts
// its sender's session.
const DRAFTS = 'message-drafts';
const draftsKey = (conversationId: string) => [DRAFTS, conversationId];

// There is no other copy of an unsent message.
warnBeforeUnload(() =>
  queryClient.getQueriesData<Draft[]>({ queryKey: [DRAFTS] }).some(([, drafts]) => drafts?.length),
);

export function columnsOf(payload: SendPayload) {
  const { kind } = payload;
  if (kind === 'text') return { kind, body: payload.body };
  if (kind === 'image') {
    const { width, height } = payload.image;
    return { kind, body: 'Imagen', image_width: width, image_height: height };
  }
  const { name, address, lat, lng } = payload.place;
  return {
    kind,
    body: name,
    location_lat: lat,
    location_lng: lng,
    location_label: name,
    location_address: address,
  };
}

/** Stays the same when a draft becomes a stored message. */
export const messageKey = ({ id, storedId }: Pick<Message, 'id' | 'storedId'>) => storedId ?? id;

export const createDraft = (
  conversationId: string,
  senderId: string,
  payload: SendPayload,
  storedId = newUuid(),
): Draft => ({
  ...EMPTY_COLUMNS,
  ...columnsOf(payload),
  id: `draft:${Date.now()}:${draftCounter++}`,
  conversation_id: conversationId,
  sender_id: senderId,
  created_at: new Date().toISOString(),
  localStatus: 'pending',
  localUri: payload.kind === 'image' ? payload.image.uri : undefined,
  storedId,
  payload,
  after: null,
});

/** The unsent messages of a conversation, the newest first. */
export function useDrafts(conversationId: string) {
  const { data } = useQuery<Draft[]>({
    queryKey: draftsKey(conversationId),
    queryFn: skipToken,
    gcTime: Infinity,
    structuralSharing: false,
  });
  return data ?? NO_DRAFTS;
}

export const readDrafts = (cache: QueryClient, conversationId: string) =>
  cache.getQueryData<Draft[]>(draftsKey(conversationId)) ?? NO_DRAFTS;

/** Goes to the end of its thread, also when it is an earlier try's message that is sent again. */
export function addDraft(cache: QueryClient, draft: Draft) {
  const drafts = readDrafts(cache, draft.conversation_id);
  const earlier = drafts.find(({ storedId }) => storedId === draft.storedId);
  const others = drafts
    .filter((each) => each !== earlier)
    .map((each) =>
      earlier && each.after === earlier.storedId ? { ...each, after: earlier.after } : each,
    );

  let after = readNewestStored(cache, draft.conversation_id)?.id ?? null;
  for (let next; (next = others.find((each) => each.after === after));) after = next.storedId;
  cache.setQueryData<Draft[]>(draftsKey(draft.conversation_id), [{ ...draft, after }, ...others]);
}

/** A thread's messages, the newest first: each draft stands where it was written. */
export function withDrafts(stored: Message[], drafts: Draft[], isWhole: boolean): Message[] {
  const storedIds = new Set(stored.map(({ id }) => id));
  const writtenAfter = (key: string | null): Draft[] =>
    drafts
      .filter(({ after, storedId }) => after === key && !storedIds.has(storedId))
      .flatMap((draft) => [...writtenAfter(draft.storedId), draft]);
  return [
    ...stored.flatMap((message) => [...writtenAfter(message.id), message]),
    ...(isWhole ? writtenAfter(null) : []),
  ];
}

export function markMessageFailed(cache: QueryClient, conversationId: string, draftId: string) {
  cache.setQueryData<Draft[]>(draftsKey(conversationId), (drafts) =>
    drafts?.map((draft) => (draft.id === draftId ? { ...draft, localStatus: 'failed' } : draft)),
  );
}

/** For a draft whose message is stored. */
export function dropDraft(cache: QueryClient, { id, conversation_id, localUri }: Draft) {
  cache.setQueryData<Draft[]>(draftsKey(conversation_id), (drafts) =>
    drafts?.filter((draft) => draft.id !== id),
  );
  if (localUri) releaseImageUri(localUri);
}
