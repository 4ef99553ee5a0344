import { Image } from 'expo-image';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';

import { releaseImageUri } from '@/data/media/image-uri';
import type { LocalImage } from '@/data/media/local-image';
import { pickImages } from '@/data/media/pick';
import { loadDrawing } from '@/drawing/load-drawing';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { Text } from '@/ui/controls/Text';
import { useScreenStyle } from '@/ui/device';
import { Layout, Space } from '@/ui/tokens';

import { DeferredMediaEditor } from '../DeferredMediaEditor';
import type { EditorResult, MediaEditorProps } from '../editor-input';
import {
  createMediaDraft,
  releaseMediaDraft,
  releaseMediaDrafts,
  updateMediaDraft,
  type MediaDraft,
} from '../media-drafts';

const MODES = {
  'All tools': {},
  'Crop only': { tools: ['crop'] },
  'Profile photo': { tools: ['crop'], shape: 'circle', aspectRatio: 1 },
} satisfies Record<string, Partial<MediaEditorProps>>;

type Mode = keyof typeof MODES;

async function makeSamples(set: 'SAMPLES' | 'ORIENTATIONS') {
  await loadDrawing();
  const photos: LocalImage[] = [];
  for (const make of (await import('./samples'))[set]) photos.push(await make());
  return photos;
}

/** Opens the editor as a photo picker does, and shows what it gives back. */
export function EditorPlayground() {
  const screen = useScreenStyle();
  const [mode, setMode] = useState<Mode>('All tools');
  const [drafts, setDrafts] = useState<MediaDraft[]>([]);
  const [isOpen, setIsOpen] = useState(false);
  const [error, setError] = useState('');

  function open(photos: LocalImage[]) {
    releaseMediaDrafts(drafts, releaseImageUri);
    setDrafts(photos.map((photo, position) => createMediaDraft(photo, position)));
    setError('');
    setIsOpen(true);
  }

  function keep(results: EditorResult[]) {
    setDrafts(
      drafts.map((draft, index) => {
        const result = results[index]!;
        if (result.image.uri !== draft.image.uri) releaseMediaDraft(draft, releaseImageUri);
        return updateMediaDraft(draft, result);
      }),
    );
    setIsOpen(false);
  }

  return (
    <ScrollView style={screen} contentContainerStyle={Layout.formPage}>
      <View style={Layout.wrap2}>
        {(Object.keys(MODES) as Mode[]).map((name) => (
          <Chip key={name} label={name} selected={name === mode} onPress={() => setMode(name)} />
        ))}
      </View>
      <View style={Layout.wrap2}>
        <Button title="Samples" onPress={() => makeSamples('SAMPLES').then(open)} />
        <Button title="Orientations" onPress={() => makeSamples('ORIENTATIONS').then(open)} />
        <Button title="Own photos" onPress={() => pickImages(20).then(open)} />
        <Button title="Reopen" variant="secondary" onPress={() => setIsOpen(true)} />
      </View>
      {error !== '' && <Text color="danger">{error}</Text>}
      {!isOpen &&
        drafts.map(({ id, image, edited }, index) => (
          <View key={id} testID={`result-${index}`} style={{ gap: Space.sm }}>
            <Text>{`${image.width} × ${image.height}, ${edited ? 'edited' : 'untouched'}`}</Text>
            <Image source={image.uri} contentFit="contain" style={{ height: 320 }} />
          </View>
        ))}
      {drafts[0] && (
        <DeferredMediaEditor
          {...MODES[mode]}
          visible={isOpen}
          image={drafts[0].original}
          items={drafts.map(({ id, original, image, scene }) => ({
            id,
            image: original,
            previewImage: image,
            initialScene: scene,
          }))}
          onSaveAll={keep}
          onCancel={() => setIsOpen(false)}
          onError={({ code }) => {
            setError(code);
            setIsOpen(false);
          }}
        />
      )}
    </ScrollView>
  );
}
