import { useState, type ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { LocalImage } from '@/data/media/local-image';
import { usePicking } from '@/data/media/usePicking';
import { DeferredMediaEditor } from '@/media-editor/DeferredMediaEditor';
import { sourceErrorKey } from '@/media-editor/source-error';
import { Button } from '@/ui/controls/Button';
import { Divider } from '@/ui/controls/Divider';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { FormContentWidth, Space } from '@/ui/tokens';

import { ComposerHeader } from './ComposerHeader';
import { ComposerWindow } from './ComposerWindow';
import { PhotoPreview } from './PhotoPreview';
import { PhotoStrip } from './PhotoStrip';
import { usePhotoDrafts } from './usePhotoDrafts';

function Page({ children }: { children: ReactNode }) {
  const theme = useTheme();
  const insets = useSafeAreaInsets();
  const padding = { paddingTop: insets.top, paddingBottom: Math.max(insets.bottom, Space.sm) };
  return (
    <View style={[{ flex: 1, backgroundColor: theme.background }, padding]}>
      <View style={{ flex: 1, width: '100%', maxWidth: FormContentWidth, alignSelf: 'center' }}>
        {children}
      </View>
    </View>
  );
}

type MediaComposerProps = {
  images: LocalImage[];
  maxImages: number;
  onCancel: () => void;
  onConfirm: (photos: LocalImage[]) => void;
  onPickMore: (room: number) => Promise<LocalImage[]>;
  onTakePhoto: () => Promise<LocalImage | undefined>;
};

/** The step between picking photos and sending them. Its owner takes it away after either answer. */
export function MediaComposer({
  images,
  maxImages,
  onCancel,
  onConfirm,
  onPickMore,
  onTakePhoto,
}: MediaComposerProps) {
  const { translate } = useTranslate();
  const { drafts, position, selected, ...photos } = usePhotoDrafts(images, maxImages);
  const [isEditing, setIsEditing] = useState(false);
  const [error, setError] = useState<TextKey | null>(null);
  const room = maxImages - drafts.length;

  const picking = usePicking(() => {
    const final = drafts.length > 0 && photos.handOn();
    if (final) onConfirm(final);
  });

  const add = (source: () => Promise<LocalImage[]>) =>
    picking.pick(source, photos.append, (failure) =>
      setError(failure ? sourceErrorKey(failure) : null),
    );

  function edit() {
    // Nothing is sent from under the editor.
    picking.withdraw();
    setIsEditing(true);
  }

  return (
    <ComposerWindow label={translate('mediaEditor.chatTitle')} onRequestClose={onCancel}>
      <Page>
        <ComposerHeader
          count={drafts.length}
          maxImages={maxImages}
          onCancel={onCancel}
          isWaiting={picking.isAwaited}
          onSend={() => void picking.save()}
        />
        <Divider />
        <PhotoPreview uri={selected?.image.uri} onEdit={edit} onRemove={photos.remove} />
        <PhotoStrip
          drafts={drafts}
          position={position}
          onSelect={photos.select}
          onMove={photos.move}
        />
        <View style={{ flexGrow: 1, alignItems: 'center', padding: Space.xs }}>
          <ServerError message={error && translate(error)} />
        </View>
        <Divider />
        <View
          style={{
            flexDirection: 'row',
            gap: Space.sm,
            padding: Space.lg,
            paddingBottom: Space.sm,
          }}
        >
          <Button
            title={translate('mediaEditor.camera')}
            icon="camera-outline"
            size="compact"
            variant="secondary"
            disabled={room === 0 || picking.isPicking}
            onPress={() => add(() => onTakePhoto().then((photo) => (photo ? [photo] : [])))}
            style={{ flex: 1 }}
          />
          <Button
            title={translate('mediaEditor.gallery')}
            icon="images-outline"
            size="compact"
            disabled={room === 0}
            loading={picking.isPicking}
            onPress={() => add(() => onPickMore(room))}
            style={{ flex: 1 }}
          />
        </View>
      </Page>
      {isEditing && selected && (
        <DeferredMediaEditor
          visible
          image={selected.original}
          items={drafts.map(({ id, original, image, scene }) => ({
            id,
            image: original,
            previewImage: image,
            initialScene: scene,
          }))}
          initialIndex={position}
          onCancel={() => setIsEditing(false)}
          onError={() => {
            setError('mediaEditor.editFailed');
            setIsEditing(false);
          }}
          onSaveAll={(results) => {
            photos.takeEdits(results);
            setIsEditing(false);
          }}
        />
      )}
    </ComposerWindow>
  );
}
