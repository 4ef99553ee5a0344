import { Image } from 'expo-image';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useScreenStyle } from '@/ui/device';
import { Layout, Space } from '@/ui/tokens';

import { DeferredMediaEditor } from './DeferredMediaEditor';
import type { EditorItem, EditorResult, MediaEditorProps } from './editor-input';
import { loadEditor } from './load-editor';
import type { Sample } from './playground/samples';

const RUNS = {
  small: ['small'],
  large: ['large'],
  portrait: ['portrait'],
  'cut-out': ['cut-out'],
  panorama: ['panorama'],
  pixel: ['pixel'],
  broken: ['broken'],
  all: ['small', 'large', 'portrait', 'cut-out', 'broken', 'panorama', 'pixel'],
  orientations: [1, 2, 3, 4, 5, 6, 7, 8].map((orientation) => `exif-${orientation}`),
  avatar: ['large'],
} as const satisfies Record<string, readonly string[]>;

type Run = keyof typeof RUNS;

const AVATAR: Partial<MediaEditorProps> = { shape: 'circle', aspectRatio: 1, tools: ['crop'] };

async function makeItems(run: Run): Promise<EditorItem[]> {
  await loadEditor();
  const { SAMPLES, ORIENTATIONS } = await import('./playground/samples');
  const samples: Sample[] = [...SAMPLES, ...ORIENTATIONS];
  const wanted = samples.filter(({ name }) => (RUNS[run] as readonly string[]).includes(name));
  const items: EditorItem[] = [];
  for (const { name, make } of wanted) items.push({ id: name, image: await make() });
  return items;
}

/** Opens the editor on sample photos, and on what it gave back before. */
export function EditorPlayground() {
  const screen = useScreenStyle();
  const [run, setRun] = useState<Run>('small');
  const [items, setItems] = useState<EditorItem[]>([]);
  const [isOpen, setIsOpen] = useState(false);
  const [results, setResults] = useState<EditorResult[]>([]);
  const [error, setError] = useState('');

  async function open(next: Run) {
    setError('');
    setResults([]);
    setRun(next);
    setItems(await makeItems(next));
    setIsOpen(true);
  }

  function reopen() {
    setItems(
      items.map((item, index) => ({
        ...item,
        previewImage: results[index]?.image,
        initialScene: results[index]?.scene,
      })),
    );
    setIsOpen(true);
  }

  function finish(next: EditorResult[]) {
    setResults(next);
    setIsOpen(false);
  }

  return (
    <ScrollView style={screen} contentContainerStyle={Layout.formPage}>
      <View style={Layout.wrap2}>
        {(Object.keys(RUNS) as Run[]).map((name) => (
          <Button key={name} title={name} variant="secondary" onPress={() => void open(name)} />
        ))}
        <Button title="reopen" onPress={reopen} />
      </View>
      {error !== '' && <Text color="danger">{error}</Text>}
      {results.map(({ id, image, scene }) => (
        <View key={id} testID={`result-${id}`} style={{ gap: Space.sm }}>
          <Text>{`${id} ${image.width}x${image.height} ${scene ? 'edited' : 'unedited'}`}</Text>
          <Image
            source={image.uri}
            contentFit="contain"
            style={{ width: '100%', aspectRatio: image.width / image.height, maxHeight: 600 }}
          />
        </View>
      ))}
      {items[0] && (
        <DeferredMediaEditor
          visible={isOpen}
          image={items[0].image}
          items={items}
          {...(run === 'avatar' ? AVATAR : null)}
          onSaveAll={finish}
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
