import { useQueryClient } from '@tanstack/react-query';

import { matchErrorCode } from '@/data/backend/error-codes';
import type { Message } from '@/data/conversations/records';
import type { LocalImage } from '@/data/media/local-image';
import type { PickedPlace } from '@/data/places/places';
import { chatKeys } from '@/data/query-keys';
import type { TextKey } from '@/ui/i18n';

import { deliver } from './deliver';
import { addDraft, createDraft, readDrafts, type Draft, type SendPayload } from './drafts';

export const sendErrorKey = (error: unknown): TextKey =>
  matchErrorCode(error, {
    rate_limit_messages: 'chats.errors.rateLimited',
    suspended: 'moderation.suspended.messageBlocked',
    blocked: 'moderation.block.messageBlocked',
  }) ?? 'chats.errors.sendFailed';

/** A message shows at once as a draft; its sending goes on when the thread is left, and may fail. */
export function useChatSend(conversationId: string, userId: string) {
  const cache = useQueryClient();
  const draftOf = (payload: SendPayload, storedId?: string) =>
    createDraft(conversationId, userId, payload, storedId);

  async function send(drafts: Draft[]) {
    for (const draft of drafts) addDraft(cache, draft);
    try {
      await deliver(cache, drafts);
    } catch (error) {
      // The other side has deleted their account, and the conversation with it.
      if (matchErrorCode(error, { not_allowed: true })) {
        void cache.invalidateQueries({ queryKey: chatKeys.conversation(conversationId) });
      }
      throw error;
    }
  }

  return {
    sendText: (body: string) => send([draftOf({ kind: 'text', body })]),
    sendLocation: (place: PickedPlace) => send([draftOf({ kind: 'location', place })]),
    sendImages: (images: LocalImage[]) =>
      send(images.map((image) => draftOf({ kind: 'image', image }))),
    async retry(message: Message) {
      const failed = readDrafts(cache, conversationId).find(({ id }) => id === message.id);
      if (failed) await send([draftOf(failed.payload, failed.storedId)]);
    },
    isSendingImages: () =>
      readDrafts(cache, conversationId).some(
        ({ kind, localStatus }) => kind === 'image' && localStatus === 'pending',
      ),
  };
}
