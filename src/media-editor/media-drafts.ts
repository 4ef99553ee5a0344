import type { LocalImage } from '@/data/media/local-image';

import type { EditorScene } from './scene/scene';

/** A photo on its way through a picker and the editor. */
export interface MediaDraft {
  id: string;
  /** The photo as it was picked. */
  original: LocalImage;
  /** The photo as it now looks. */
  image: LocalImage;
  edited: boolean;
  /** What turns the original into the edited photo. */
  scene?: EditorScene;
}

type ReleaseImage = (editedUri: string, originalUri: string) => void;

export function createMediaDraft(original: LocalImage, position: number): MediaDraft {
  return {
    id: `${position}:${original.remoteId ?? original.uri}`,
    original,
    image: original,
    edited: false,
  };
}

export function updateMediaDraft(
  { id, original }: MediaDraft,
  { image, scene }: { image: LocalImage; scene?: EditorScene | null },
): MediaDraft {
  return scene
    ? { id, original, image, edited: true, scene }
    : { id, original, image, edited: false };
}

/** The image to hand on: the very original, or a new photo without the original's identity. */
export function mediaDraftResult({ edited, image, original }: MediaDraft): LocalImage {
  return edited ? { uri: image.uri, width: image.width, height: image.height } : original;
}

export function releaseMediaDraft({ edited, image, original }: MediaDraft, release: ReleaseImage) {
  if (edited) release(image.uri, original.uri);
}

export function releaseMediaDrafts(drafts: readonly MediaDraft[], release: ReleaseImage) {
  drafts.forEach((draft) => releaseMediaDraft(draft, release));
}

/** The list received when there is nothing to move. */
export function moveMediaDraft(drafts: MediaDraft[], from: number, to: number) {
  const isInside = (position: number) => position >= 0 && position < drafts.length;
  if (from === to || !isInside(from) || !isInside(to)) return drafts;
  const moved = [...drafts];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}
