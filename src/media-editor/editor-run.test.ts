import type { EditorItem } from './editor-input';
import {
  clampIndex,
  hasEdits,
  openItems,
  openResults,
  releaseExports,
  replaceResult,
} from './editor-run';
import { createScene } from './scene/scene';

const image = (uri: string) => ({ uri, width: 9, height: 9 });
const scene = createScene({ width: 9, height: 9 });
const items: EditorItem[] = [
  { id: 'a', image: image('a') },
  { id: 'b', image: image('b'), previewImage: image('b-earlier'), initialScene: scene },
];
const edited = (id: string, uri: string) => ({ id, image: image(uri), scene });

it('opens with what each photo looked like before', () => {
  expect(openResults(items)).toEqual([
    { id: 'a', image: image('a'), scene: null },
    { id: 'b', image: image('b-earlier'), scene },
  ]);
  expect(openItems({ items: [], image: image('c') })[0]).toMatchObject({ id: 'c' });
  expect([clampIndex(9, items), clampIndex(-1, items)]).toEqual([1, 0]);
});

it('releases the exports of this run, never sources or earlier edits', () => {
  const release = jest.fn();
  const first = replaceResult(openResults(items), items[1]!, edited('b', 'b-1'), release);
  expect(release).not.toHaveBeenCalled();
  const second = replaceResult(first, items[1]!, edited('b', 'b-2'), release);
  expect(release.mock.calls).toEqual([['b-1', 'b']]);
  releaseExports(items, second, release);
  expect(release.mock.calls).toEqual([
    ['b-1', 'b'],
    ['b-2', 'b'],
  ]);
  expect([hasEdits(items, openResults(items)), hasEdits(items, second)]).toEqual([false, true]);
});
