import { act, renderHook } from '@testing-library/react-native';

import { releaseImageUri } from '@/data/media/image-uri';
import { createScene } from '@/media-editor/scene/scene';

import { usePhotoDrafts } from './usePhotoDrafts';

jest.mock('@/data/media/image-uri');
beforeEach(() => jest.clearAllMocks());

const photo = (uri: string) => ({ uri, width: 4, height: 3 });
const released = () => jest.mocked(releaseImageUri).mock.calls.map(([uri]) => uri);

function compose(uris: string) {
  const { result, unmount } = renderHook(() => usePhotoDrafts([...uris].map(photo), 4));
  return {
    result,
    unmount,
    /** The selected one in capitals. */
    strip: () =>
      result.current.drafts
        .map(({ image: { uri } }, at) => (at === result.current.position ? uri.toUpperCase() : uri))
        .join(''),
    edit(at: number, uri: string) {
      const { id, original } = result.current.drafts[at]!;
      act(() =>
        result.current.takeEdits([{ id, image: photo(uri), scene: createScene(original) }]),
      );
    },
  };
}

test('photos are moved, removed and added up to the limit', () => {
  const { result, strip } = compose('abcde');
  expect(strip()).toBe('Abcd');
  act(() => result.current.move(1));
  expect(strip()).toBe('bAcd');
  act(() => result.current.remove());
  expect(strip()).toBe('bCd');
  act(() => result.current.append([photo('d'), photo('x')]));
  expect(strip()).toBe('bCdd');
  expect(new Set(result.current.drafts.map(({ id }) => id)).size).toBe(4);
  act(() => result.current.select(3));
  act(() => result.current.remove());
  expect(strip()).toBe('bcD');
});

test('an edited file is released when it is replaced, removed or given up', () => {
  const { result, edit, unmount } = compose('abc');
  edit(0, 'x');
  edit(0, 'y');
  edit(1, 'z');
  expect(released()).toEqual(['x']);
  act(() => result.current.remove());
  unmount();
  expect(released()).toEqual(['x', 'y', 'z']);
});

test('what is handed on is handed on once, and stays alive', () => {
  const { result, edit, unmount } = compose('abc');
  edit(1, 'x');
  expect(result.current.handOn()).toEqual([...'axc'].map(photo));
  expect(result.current.handOn()).toBeNull();
  unmount();
  expect(released()).toEqual([]);
});
