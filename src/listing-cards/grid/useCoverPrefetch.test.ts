import { renderHook } from '@testing-library/react-native';

import { feedRow } from '@/browse/testing/rows';
import { prefetchPhotos } from '@/data/media/variants';

import { useCoverPrefetch } from './useCoverPrefetch';

jest.mock('@/data/backend', () => ({ publicPhotoUrl: (path: string) => path }));
jest.mock('@/data/media/variants', () => ({ prefetchPhotos: jest.fn() }));

test('the covers of a page are loaded once, however long the feed grows', () => {
  const covers = Array.from({ length: 100 }, (_, index) => `cover${index}`);
  const pages = covers.map((id) => [
    feedRow({ id, photo_paths: [id, 'second'] }),
    feedRow({ photo_paths: null }),
  ]);
  const grid = renderHook((count: number) => useCoverPrefetch(pages.slice(0, count), 187), {
    initialProps: 1,
  });
  for (let count = 1; count <= pages.length; count++) grid.rerender(count);
  expect(jest.mocked(prefetchPhotos).mock.calls).toEqual(covers.map((cover) => [[cover], 50]));
});
