import { act, fireEvent, render, screen } from '@testing-library/react-native';

import type { LocalImage } from '@/data/media/local-image';
import { DeferredMediaEditor } from '@/media-editor/DeferredMediaEditor';
import type { EditorScene } from '@/media-editor/scene/scene';
import Localisation from '@/ui/i18n';

import { PhotoPicker } from './PhotoPicker';

jest.mock('@/media-editor/DeferredMediaEditor', () => ({ DeferredMediaEditor: jest.fn() }));

test('an edit lasts when another device saves the listing meanwhile, which gives its photos new ids', async () => {
  const onChange = jest.fn();
  const photosOf = (uris: string, save: number): LocalImage[] =>
    [...uris].map((uri) => ({ uri, width: 4, height: 3, remoteId: uri + save, storagePath: uri }));
  const picker = (photos: LocalImage[]) => (
    <PhotoPicker photos={photos} onChange={onChange} aroundCamera={(takePhoto) => takePhoto()} />
  );
  render(picker(photosOf('ab', 1)));
  fireEvent.press(screen.getAllByLabelText(Localisation.translate('mediaEditor.edit'))[0]!);

  const saved = photosOf('bac', 2);
  screen.rerender(picker(saved));
  const { items, onSaveAll } = jest.mocked(DeferredMediaEditor).mock.lastCall![0];
  const image = { uri: 'edited', width: 2, height: 2 };
  await act(async () => onSaveAll!([{ id: items![0]!.id, image, scene: {} as EditorScene }]));
  expect(onChange.mock.calls).toEqual([[[expect.objectContaining({ uri: 'b' }), image, saved[2]]]]);
});
