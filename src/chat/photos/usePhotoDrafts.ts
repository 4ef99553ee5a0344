import { useEffect, useRef, useState } from 'react';

import { releaseImageUri } from '@/data/media/image-uri';
import type { LocalImage } from '@/data/media/local-image';
import type { EditorResult } from '@/media-editor/editor-input';
import {
  createMediaDraft,
  mediaDraftResult,
  moveMediaDraft,
  releaseMediaDraft,
  releaseMediaDrafts,
  updateMediaDraft,
  type MediaDraft,
} from '@/media-editor/media-drafts';

/** The photos about to be sent. Their edited files are released unless they are handed on. */
export function usePhotoDrafts(images: LocalImage[], maxImages: number) {
  const [drafts, setDrafts] = useState(() => images.slice(0, maxImages).map(createMediaDraft));
  const [position, setPosition] = useState(0);
  // Not the position: a photo picked again after a removal would get its twin's id.
  const nextNumber = useRef(drafts.length);
  const owned = useRef<MediaDraft[]>([]);
  const isHandedOn = useRef(false);
  const selected = drafts[position];

  useEffect(() => {
    if (!isHandedOn.current) owned.current = drafts;
  }, [drafts]);
  useEffect(() => () => releaseMediaDrafts(owned.current, releaseImageUri), []);

  return {
    drafts,
    position,
    selected,
    select: setPosition,
    append(photos: LocalImage[]) {
      const first = nextNumber.current;
      nextNumber.current = first + photos.length;
      const added = photos.map((photo, at) => createMediaDraft(photo, first + at));
      setDrafts((present) => [...present, ...added].slice(0, maxImages));
    },
    move(step: -1 | 1) {
      setDrafts(moveMediaDraft(drafts, position, position + step));
      setPosition(position + step);
    },
    remove() {
      if (selected) releaseMediaDraft(selected, releaseImageUri);
      setDrafts(drafts.filter((draft) => draft !== selected));
      setPosition(Math.max(0, Math.min(position, drafts.length - 2)));
    },
    takeEdits(results: EditorResult[]) {
      setDrafts(
        drafts.map((draft) => {
          const result = results.find(({ id }) => id === draft.id);
          if (!result) return draft;
          if (result.image.uri !== draft.image.uri) releaseMediaDraft(draft, releaseImageUri);
          return updateMediaDraft(draft, result);
        }),
      );
    },
    /** The final photos, whose files are the receiver's from now on; null for a second tap. */
    handOn() {
      if (isHandedOn.current) return null;
      isHandedOn.current = true;
      owned.current = [];
      return drafts.map(mediaDraftResult);
    },
  };
}
