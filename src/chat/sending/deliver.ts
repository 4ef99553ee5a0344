import type { QueryClient } from '@tanstack/react-query';

import { insertMessage } from '@/data/conversations/insert-message';
import type { Message } from '@/data/conversations/records';
import { mapWithConcurrency } from '@/data/format';
import { createOrder } from '@/data/in-order';
import { deleteMediaObjects } from '@/data/media/delete';
import { uploadChatImage } from '@/data/media/upload';
import { chatKeys } from '@/data/query-keys';

import { appendMessage } from '../live/arrivals';
import { columnsOf, dropDraft, markMessageFailed, readDrafts, type Draft } from './drafts';

const UPLOADS_AT_ONCE = 3;

type Upload = Awaited<ReturnType<typeof uploadChatImage>>;

const orders = new Map<string, ReturnType<typeof createOrder>>();

/** The backend stamps a message when it arrives, so each waits for the one written before it. */
function insertInOrder(draft: Draft, photo?: Upload) {
  const conversationId = draft.conversation_id;
  const inOrder = orders.get(conversationId) ?? createOrder();
  orders.set(conversationId, inOrder);
  return inOrder(() =>
    insertMessage({
      ...columnsOf(draft.payload),
      ...(photo && {
        image_storage_path: photo.path,
        image_width: photo.width,
        image_height: photo.height,
        image_size_bytes: photo.sizeBytes,
      }),
      id: draft.storedId,
      conversation_id: conversationId,
      sender_id: draft.sender_id,
    }),
  );
}

async function uploadPhotoOf({ payload, conversation_id }: Draft) {
  return payload.kind === 'image' ? uploadChatImage(payload.image, conversation_id) : undefined;
}

/** Whether it still waits: the feed may have brought its message, or its sender has signed out. */
const isWaiting = (cache: QueryClient, draft: Draft) =>
  readDrafts(cache, draft.conversation_id).some(({ id }) => id === draft.id);

function settleMessage(cache: QueryClient, draft: Draft, row: Message) {
  if (!isWaiting(cache, draft)) return;
  appendMessage(cache, row);
  dropDraft(cache, draft);
}

async function store(cache: QueryClient, draft: Draft, uploading: Promise<Upload | undefined>) {
  const photo = await uploading;
  let row: Message | undefined;
  try {
    row = await insertInOrder(draft, photo);
    settleMessage(cache, draft, row);
  } finally {
    // The backend keeps a file that a stored message names, should the answer have been lost.
    if (photo && row?.image_storage_path !== photo.path) {
      void deleteMediaObjects('chat', [photo.path]);
    }
  }
}

/** Stores drafts in their order while their photos upload side by side; throws the first failure. */
export async function deliver(cache: QueryClient, drafts: Draft[]) {
  const failures: unknown[] = [];
  const inOrder = createOrder();

  await mapWithConcurrency(drafts, UPLOADS_AT_ONCE, async (draft) => {
    const uploading = uploadPhotoOf(draft);
    void inOrder(() => store(cache, draft, uploading)).catch((error: unknown) => {
      if (!isWaiting(cache, draft)) return;
      failures.push(error);
      markMessageFailed(cache, draft.conversation_id, draft.id);
    });
    await uploading.catch(() => {});
  });
  await inOrder(async () => {});

  void cache.invalidateQueries({ queryKey: chatKeys.conversationsAll });
  if (failures.length > 0) throw failures[0];
}
