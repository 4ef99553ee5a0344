import { useQueryClient } from '@tanstack/react-query';

import { matchErrorCode } from '@/data/backend/error-codes';
import type { Message } from '@/data/conversations/records';
import type { LocalImage } from '@/data/media/local-image';
import type { PickedPlace } from '@/data/places/places';
import { chatKeys } from '@/data/query-keys';
import type { TextKey } from '@/ui/i18n';

import { deliver } from './deliver';
import { addDraft, createDraft, readDrafts, type Draft, type SendPayload } from './drafts';

type SendOptions = { onError?: (error: unknown) => void };

export const sendErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, {
    rate_limit_messages: 'chats.errors.rateLimited',
    suspended: 'moderation.suspended.messageBlocked',
    blocked: 'moderation.block.messageBlocked',
  }) ?? 'chats.errors.sendFailed';

/** A message shows at once as a draft; its sending goes on when the thread is left. */
export function useChatSend(conversationId: string, userId: string) {
  const cache = useQueryClient();
  const draftOf = (payload: SendPayload, storedId?: string) =>
    createDraft(conversationId, userId, payload, storedId);

  function send(drafts: Draft[], options?: SendOptions) {
    for (const draft of drafts) addDraft(cache, draft);
    deliver(cache, drafts).catch((error: unknown) => {
      // The other side has deleted their account, and the conversation with it.
      if (matchErrorCode(error, { not_allowed: true })) {
        void cache.invalidateQueries({ queryKey: chatKeys.conversation(conversationId) });
      }
      options?.onError?.(error);
    });
  }

  return {
    sendText: (body: string, options?: SendOptions) =>
      send([draftOf({ kind: 'text', body })], options),
    sendLocation: (place: PickedPlace, options?: SendOptions) =>
      send([draftOf({ kind: 'location', place })], options),
    sendImages: (images: LocalImage[], options?: SendOptions) =>
      send(
        images.map((image) => draftOf({ kind: 'image', image })),
        options,
      ),
    retry(message: Message, options?: SendOptions) {
      const failed = readDrafts(cache, conversationId).find(({ id }) => id === message.id);
      if (failed) send([draftOf(failed.payload, failed.storedId)], options);
    },
    isSendingImages: () =>
      readDrafts(cache, conversationId).some(
        ({ kind, localStatus }) => kind === 'image' && localStatus === 'pending',
      ),
  };
}
