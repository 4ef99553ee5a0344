import type { LocalImage } from '@/data/media/local-image';
import type { EditorResult } from '@/media-editor/editor-input';
import {
  createMediaDraft,
  mediaDraftResult,
  updateMediaDraft,
  type MediaDraft,
} from '@/media-editor/media-drafts';

/** The drafts of the edited photos, by the edited file's `uri`. */
export type PhotoEdits = ReadonlyMap<string, MediaDraft>;

export const draftsOf = (photos: LocalImage[], edits: PhotoEdits) =>
  photos.map((photo, index) => edits.get(photo.uri) ?? createMediaDraft(photo, index));

/** What comes of a run of the editor; `superseded` are the drafts whose files nothing needs now. */
export function mergeEdits(before: MediaDraft[], results: EditorResult[]) {
  const after = before.map((draft) => {
    const result = results.find(({ id }) => id === draft.id);
    return result ? updateMediaDraft(draft, result) : draft;
  });
  const edited = after.filter((draft) => draft.edited);
  return {
    photos: after.map(mediaDraftResult),
    edits: new Map(edited.map((draft) => [draft.image.uri, draft])),
    superseded: before.filter((draft, index) => draft.image.uri !== after[index]?.image.uri),
  };
}
