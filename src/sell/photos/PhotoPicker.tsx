import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { releaseImageUri } from '@/data/media/image-uri';
import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';
import type { Picking } from '@/data/media/usePicking';
import { DeferredMediaEditor } from '@/media-editor/DeferredMediaEditor';
import type { EditorResult } from '@/media-editor/editor-input';
import {
  createMediaDraft,
  releaseMediaDraft,
  releaseMediaDrafts,
  type MediaDraft,
} from '@/media-editor/media-drafts';
import { IconButton } from '@/ui/controls/IconButton';
import { Text } from '@/ui/controls/Text';
import { useIsDesktop } from '@/ui/device';
import { FieldError } from '@/ui/fields/FieldError';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { whenLaidOut } from '@/ui/laid-out';
import { Layout, Space } from '@/ui/tokens';

import { FORM_WIDTH } from '../form/column';
import type { UploadProgress } from '../uploads/upload-records';
import { useWhenGone } from '../useWhenGone';
import { AddCell } from './AddCell';
import { draftsOf, mergeEdits, type PhotoEdits } from './photo-edits';
import { photoGrid } from './photo-grid';
import { PhotoCell } from './PhotoCell';
import { usePhotoPicks, type AroundCamera } from './usePhotoPicks';

type PhotoPickerProps = {
  picking: Picking;
  photos: LocalImage[];
  onChange: (photos: LocalImage[]) => void;
  aroundCamera: AroundCamera;
  error?: string;
  analysisActive?: boolean;
  uploadStatus?: UploadProgress['statuses'];
};

/** The listing's photos, the cover first. The list is its owner's; the edits are remembered here. */
export function PhotoPicker({
  picking,
  photos,
  onChange,
  aroundCamera,
  error,
  analysisActive = false,
  uploadStatus,
}: PhotoPickerProps) {
  const { translate } = useTranslate();
  const isWide = useIsDesktop();
  const expectedWidth = Math.min(useWindowDimensions().width, FORM_WIDTH) - 2 * Space.lg;
  const [measuredWidth, setMeasuredWidth] = useState(0);
  // As the photos were when the editor opened: a save elsewhere gives them new ids.
  const [editing, setEditing] = useState<{ drafts: MediaDraft[]; index: number }>();
  const [edits, setEdits] = useState<PhotoEdits>(new Map());
  const [message, setMessage] = useState<TextKey>();
  const { openGallery, openCamera } = usePhotoPicks({
    picking,
    photos,
    onChange,
    setMessage,
    aroundCamera,
  });
  useWhenGone(() => releaseMediaDrafts([...edits.values()], releaseImageUri));

  const { cells, height } = photoGrid(photos.length, measuredWidth || expectedWidth, isWide);
  const without = (photo: LocalImage) => photos.filter((other) => other !== photo);

  function remove(photo: LocalImage) {
    const draft = edits.get(photo.uri);
    if (draft) releaseMediaDraft(draft, releaseImageUri);
    setEdits(new Map([...edits].filter(([uri]) => uri !== photo.uri)));
    onChange(without(photo));
  }

  function saveEdits(drafts: MediaDraft[], results: EditorResult[]) {
    const merged = mergeEdits(drafts, results);
    releaseMediaDrafts(merged.superseded, releaseImageUri);
    const edited = new Map(drafts.map(({ image }, index) => [image.uri, merged.photos[index]!]));
    onChange(photos.map((photo) => edited.get(photo.uri) ?? photo));
    setEdits(merged.edits);
    setEditing(undefined);
  }

  function failToEdit({ drafts, index }: { drafts: MediaDraft[]; index: number }) {
    // A save meanwhile has kept only the edited photo: from now on that one is edited.
    const isOriginalGone = drafts.some(({ edited }) => edited);
    if (!isOriginalGone) setMessage('mediaEditor.editFailed');
    const retried = drafts.map(({ image }, at) => createMediaDraft(image, at));
    setEditing(isOriginalGone ? { drafts: retried, index } : undefined);
  }

  return (
    <View style={{ gap: Space.sm }}>
      <View style={Layout.row2}>
        <Text rung="bodyLarge" scale="form" style={{ flex: 1 }}>
          {translate('listing.photos')}
        </Text>
        <IconButton
          icon="camera-outline"
          size="sm"
          accessibilityLabel={translate('mediaEditor.camera')}
          disabled={picking.isPicking || photos.length >= MAX_LISTING_PHOTOS}
          onPress={openCamera}
        />
        <Text rung="label" color="textSecondary" style={{ fontVariant: ['tabular-nums'] }}>
          {`${photos.length}/${MAX_LISTING_PHOTOS}`}
        </Text>
      </View>
      <View onLayout={whenLaidOut(({ width }) => setMeasuredWidth(width))} style={{ height }}>
        {cells.map(({ index, content, size, left, top }) => {
          const photo = photos[index];
          return (
            <View key={photo?.uri ?? index} style={{ position: 'absolute', left, top }}>
              {content !== 'photo' && (
                <AddCell
                  size={size}
                  variant={content}
                  hasError={!!error}
                  isPicking={picking.isPicking && index === photos.length}
                  onPress={openGallery}
                />
              )}
              {photo && (
                <PhotoCell
                  photo={photo}
                  size={size}
                  isCover={index === 0}
                  analysisActive={index === 0 && analysisActive}
                  uploadStatus={uploadStatus?.[photo.uri]}
                  onEdit={() => setEditing({ drafts: draftsOf(photos, edits), index })}
                  onRemove={() => remove(photo)}
                  onMakeCover={index > 0 ? () => onChange([photo, ...without(photo)]) : undefined}
                />
              )}
            </View>
          );
        })}
      </View>
      <FieldError message={error ?? (message && translate(message))} />
      {editing && (
        <DeferredMediaEditor
          key={editing.drafts.map(({ id }) => id).join()}
          visible
          image={editing.drafts[editing.index]!.original}
          items={editing.drafts.map(({ id, original, image, scene }) => ({
            id,
            image: original,
            previewImage: image,
            initialScene: scene,
          }))}
          initialIndex={editing.index}
          onSaveAll={(results) => saveEdits(editing.drafts, results)}
          onCancel={() => setEditing(undefined)}
          onError={() => failToEdit(editing)}
        />
      )}
    </View>
  );
}
