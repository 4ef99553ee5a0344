import { act, renderHook } from '@testing-library/react-native';

import type { LocalImage } from '@/data/media/local-image';
import { pickImages, takeChatPhoto } from '@/data/media/pick';
import { usePicking } from '@/data/media/usePicking';
import type { EditorScene } from '@/media-editor/scene/scene';

import { withChangesElsewhere, withStoredUploads } from './added-elsewhere';
import { draftsOf, mergeEdits } from './photo-edits';
import { photoGrid } from './photo-grid';
import { usePhotoPicks } from './usePhotoPicks';

jest.mock('@/data/media/pick');

const photosOf = (uris: string): LocalImage[] =>
  [...uris].map((uri) => ({ uri, width: 4, height: 3 }));

test.each([
  [0, false, 'hero mini mini', 210],
  [2, false, 'photo photo slot', 210],
  [3, false, 'photo photo photo slot', 320],
  [6, false, 'photo photo photo photo photo photo', 320],
  [0, true, 'hero mini mini', 210],
  [5, true, 'photo photo photo photo photo slot', 210],
])('the grid of %i photos, wide: %s', (count, isWide, contents, height) => {
  const grid = photoGrid(count, isWide ? 540 : 320, isWide);
  expect([grid.cells.map(({ content }) => content).join(' '), grid.height]).toEqual([
    contents,
    height,
  ]);
});

// Stored photos are small letters, and one of the form's own is a capital until its save is answered.
test.each([
  { what: 'their order, for one more', own: 'abX', before: 'ab', now: 'dba', to: 'dbaX' },
  { what: 'one that is gone', own: 'bacX', before: 'abc', now: 'acd', to: 'acXd' },
  {
    what: 'a new cover and two from the phone',
    own: 'bac',
    before: 'abc',
    now: 'abcde',
    to: 'bacde',
  },
  {
    what: 'a new cover, for one less and one more',
    own: 'abX',
    before: 'abc',
    now: 'bacd',
    to: 'badX',
  },
  { what: 'one more, but an edited cover stays', own: 'X', before: 'a', now: 'ab', to: 'Xb' },
  { what: "the form's own upload", own: 'aX', before: 'a', now: 'axb', uploads: 'x', to: 'aXb' },
  { what: 'an upload taken out again', own: 'a', before: 'a', now: 'ax', uploads: 'x', to: 'a' },
  { what: 'more than a listing holds', own: 'abcdX', before: 'abcd', now: 'abcdef', to: 'abcdeX' },
])(
  'a form follows what another device has done to the photos: $what',
  ({ own, before, now, uploads = '', to }) => {
    const photos = (names: string) =>
      photosOf(names).map((photo) =>
        /[a-z]/.test(photo.uri) ? { ...photo, storagePath: photo.uri } : photo,
      );
    const stored = {
      before: photos(before),
      now: photos(now),
      ownUploads: new Map([...uploads].map((path) => [path, path.toUpperCase()])),
    };
    const merged = withChangesElsewhere(photos(own), stored);
    expect(merged.map(({ uri }) => uri).join('')).toBe(to);
  },
);

test('a save uploads nothing again that the one before has stored', () => {
  const stored = (path: string) => ({ ...photosOf(path)[0]!, storagePath: path });
  const form = [...photosOf('X'), stored('a'), ...photosOf('Y')];
  const ownUploads = new Map([...'xy'].map((path) => [path, path.toUpperCase()]));
  expect(withStoredUploads(form, [...'axd'].map(stored), ownUploads)).toEqual([
    { ...stored('x'), uri: 'X' },
    stored('a'),
    ...photosOf('Y'),
  ]);
});

describe('a pick', () => {
  const onChange = jest.fn();
  const setMessage = jest.fn();
  const open = (uris: string) =>
    renderHook(
      (photos: LocalImage[]) =>
        usePhotoPicks({
          picking: usePicking(() => {}),
          photos,
          onChange,
          setMessage,
          aroundCamera: (takePhoto) => takePhoto(),
        }),
      { initialProps: photosOf(uris) },
    );

  test('is added to the list as it is when the pick ends, and turns a second one away', async () => {
    let finish = (_: LocalImage[]) => {};
    jest.mocked(pickImages).mockReturnValue(new Promise((resolve) => (finish = resolve)));
    const { result, rerender } = open('abcd');
    act(() => void result.current.openGallery());
    act(() => void result.current.openGallery());
    rerender(photosOf('dab'));
    await act(async () => finish(photosOf('wxyz')));
    expect(jest.mocked(pickImages).mock.calls).toEqual([[2]]);
    expect(onChange.mock.calls).toEqual([[photosOf('dabwxy')]]);
  });

  test('says when the camera is not allowed', async () => {
    jest.mocked(takeChatPhoto).mockRejectedValue(new Error('camera_permission_denied'));
    const { openCamera } = open('').result.current;
    await act(async () => openCamera());
    expect(setMessage).toHaveBeenLastCalledWith('mediaEditor.cameraPermission');
  });
});

test('an edit that is undone brings back the stored photo and gives up its file', () => {
  const stored = { ...photosOf('a')[0]!, remoteId: 'row', storagePath: 'path' };
  const drafts = draftsOf([stored], new Map());
  const { id } = drafts[0]!;
  const edited = mergeEdits(drafts, [{ id, image: photosOf('e')[0]!, scene: {} as EditorScene }]);
  expect([edited.photos, edited.edits.size]).toEqual([photosOf('e'), 1]);

  const reopened = draftsOf(edited.photos, edited.edits);
  const undone = mergeEdits(reopened, [{ id, image: reopened[0]!.original, scene: null }]);
  expect([undone.photos, undone.edits.size, undone.superseded]).toEqual([[stored], 0, reopened]);
});
