import { useRef, useState } from 'react';

import type { Message } from '@/data/conversations/records';
import type { ViewerImage } from '@/image-viewer/viewer-image';

import { messageKey } from '../sending/drafts';
import { useChatImageUrls, useConversationImages, type ImageMessage } from './image-reads';

const RECOVER_EVERY_MS = 60_000;

const pathsOf = (images: ImageMessage[]) => images.flatMap((each) => each.image_storage_path ?? []);

const describe = (image: ImageMessage, id = image.id) => ({
  id,
  width: image.image_width ?? undefined,
  height: image.image_height ?? undefined,
  filename: `brivola-chat-${id}.jpg`,
});

/** Both lists as one, the oldest first: the whole list may have been read before the latest photos came. */
function joinImages(listed: ImageMessage[], loaded: ImageMessage[]) {
  const byId = new Map([...listed, ...loaded].map((image) => [image.id, image]));
  return [...byId.values()].sort((a, b) => Date.parse(a.created_at) - Date.parse(b.created_at));
}

/** The photos of a thread: their addresses, and the viewer that pages through them all. */
export function useChatImages(conversationId: string, messages: Message[]) {
  const [viewer, setViewer] = useState<{ messageId: string; localUri?: string } | null>(null);
  const recoveredAt = useRef(new Map<string, number>());

  const loaded = messages.filter((each) => each.kind === 'image' && each.image_storage_path);
  const { data: imageUrls, refresh } = useChatImageUrls(conversationId, pathsOf(loaded));

  const find = (id?: string) => messages.find((each) => messageKey(each) === id);
  const opened = find(viewer?.messageId);
  const isStored = Boolean(opened?.image_storage_path);
  const { data: all } = useConversationImages(conversationId, isStored);
  const listed = isStored && all ? all : [];
  const { data: listedUrls } = useChatImageUrls(conversationId, pathsOf(listed));

  function storedItem(image: ImageMessage): ViewerImage[] {
    const path = image.image_storage_path;
    const uri = path && (imageUrls[path] ?? listedUrls[path]);
    if (!uri) return [];
    return [{ ...describe(image), uri, cacheKey: path, refreshUri: () => refresh(path) }];
  }

  function listViewerImages(): ViewerImage[] {
    if (!viewer || !opened) return [];
    // Without the opened photo's address the viewer would begin at another one.
    if (storedItem(opened).length > 0) return joinImages(listed, loaded).flatMap(storedItem);
    // One that has just been sent is shown from the device until then.
    const uri = viewer.localUri;
    return uri ? [{ ...describe(opened, viewer.messageId), uri }] : [];
  }
  const viewerImages = listViewerImages();

  /** For a photo that can't be shown: its address may have expired. */
  async function recoverImage(path: string) {
    const now = Date.now();
    if (now - (recoveredAt.current.get(path) ?? -Infinity) < RECOVER_EVERY_MS) return;
    recoveredAt.current.set(path, now);
    await refresh(path);
  }

  return {
    imageUrls,
    recoverImage,
    isViewerOpen: viewer !== null,
    openViewer: (messageId: string) =>
      setViewer({ messageId, localUri: find(messageId)?.localUri }),
    closeViewer: () => setViewer(null),
    viewerImages,
    viewerInitialIndex: Math.max(
      0,
      viewerImages.findIndex(({ id }) => id === viewer?.messageId),
    ),
  };
}
