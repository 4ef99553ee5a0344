import { act, renderHook } from '@testing-library/react-native';

import { releaseImageUri } from '@/data/media/image-uri';

import { createPoster } from './create-poster';
import type { PosterModel } from './poster-model';
import { usePoster } from './usePoster';

jest.mock('./create-poster', () => ({ createPoster: jest.fn() }));
jest.mock('@/data/media/image-uri', () => ({ releaseImageUri: jest.fn() }));

const priced = (price: string) => ({ price }) as PosterModel;
const released = () => jest.mocked(releaseImageUri).mock.calls.flat();

it('keeps a card until a newer one is ready, and releases every card that nobody sees', async () => {
  const runs: ((uri: string) => void)[] = [];
  jest
    .mocked(createPoster)
    .mockImplementation(
      () => new Promise((resolve) => runs.push((uri) => resolve({ uri, width: 1, height: 1 }))),
    );
  const finish = (run: number, uri: string) => act(async () => runs[run]!(uri));
  const { result, rerender, unmount } = renderHook(usePoster, { initialProps: priced('$1') });
  await finish(0, 'first');
  rerender(priced('$1'));
  expect(runs).toHaveLength(1);

  rerender(priced('$2'));
  rerender(priced('$3'));
  await finish(1, 'overtaken');
  expect(result.current.uri).toBe('first');
  expect(released()).toEqual(['overtaken']);
  await finish(2, 'third');
  expect(result.current.uri).toBe('third');

  rerender(priced('$4'));
  unmount();
  await finish(3, 'late');
  expect(released()).toEqual(['overtaken', 'first', 'third', 'late']);
});
