import { act, fireEvent, render, screen } from '@testing-library/react-native';

import type { LocalImage } from '@/data/media/local-image';
import { EditorError } from '@/drawing/editor-error';
import { DeferredMediaEditor } from '@/media-editor/DeferredMediaEditor';
import type { EditorScene } from '@/media-editor/scene/scene';
import Localisation from '@/ui/i18n';

import { PhotoPicker } from './PhotoPicker';

jest.mock('@/media-editor/DeferredMediaEditor', () => ({ DeferredMediaEditor: jest.fn() }));

const onChange = jest.fn();
const photosOf = (uris: string, save: number): LocalImage[] =>
  [...uris].map((uri) => ({ uri, width: 4, height: 3, remoteId: uri + save, storagePath: uri }));
const picking = { isPicking: false, isAwaited: false, withdraw() {}, pick() {} };
const picker = (photos: LocalImage[]) => (
  <PhotoPicker
    picking={picking}
    photos={photos}
    onChange={onChange}
    aroundCamera={(takePhoto) => takePhoto()}
  />
);
const image = { uri: 'edited', width: 2, height: 2 };
const editFirst = () =>
  fireEvent.press(screen.getAllByLabelText(Localisation.translate('mediaEditor.edit'))[0]!);
const editor = () => jest.mocked(DeferredMediaEditor).mock.lastCall![0];
const saveFirst = () =>
  act(async () =>
    editor().onSaveAll!([{ id: editor().items![0]!.id, image, scene: {} as EditorScene }]),
  );

test('an edit lasts when another device saves the listing meanwhile, which gives its photos new ids', async () => {
  render(picker(photosOf('ab', 1)));
  editFirst();

  const saved = photosOf('bac', 2);
  screen.rerender(picker(saved));
  await saveFirst();
  expect(onChange.mock.calls).toEqual([[[expect.objectContaining({ uri: 'b' }), image, saved[2]]]]);
});

test('an edited photo can be edited again when a save has deleted its original', async () => {
  const [first, second] = photosOf('ab', 1);
  render(picker([first!, second!]));
  editFirst();
  await saveFirst();
  screen.rerender(picker([image, second!]));
  editFirst();
  expect(editor().items![0]!.image).toEqual(first);
  const fail = () => act(() => editor().onError!(new EditorError('decode_failed')));
  fail();
  expect(editor().items!.map((item) => item.image)).toEqual([image, second]);
  fail();
  expect(screen.getByText(Localisation.translate('mediaEditor.editFailed'))).toBeOnTheScreen();
});
