import {
  createMediaDraft,
  mediaDraftResult,
  moveMediaDraft,
  releaseMediaDrafts,
  updateMediaDraft,
} from './media-drafts';
import { createScene } from './scene/scene';

const stored = { uri: 'https://a', width: 9, height: 9, remoteId: 'row', storagePath: 'p' };
const file = { uri: 'file:///b', width: 4, height: 3, encoded: { format: 'jpeg' } } as const;
const scene = createScene({ width: 9, height: 9 });

it('hands on the very original until it is edited, then a photo without its identity', () => {
  const draft = createMediaDraft(stored, 2);
  expect(draft.id).toBe('2:row');
  expect(createMediaDraft(file, 0).id).toBe('0:file:///b');
  expect(mediaDraftResult(draft)).toBe(stored);
  const edited = updateMediaDraft(draft, { image: file, scene });
  expect(edited).toMatchObject({ id: draft.id, edited: true, scene });
  expect(mediaDraftResult(edited)).toEqual({ uri: 'file:///b', width: 4, height: 3 });
  const undone = updateMediaDraft(edited, { image: stored, scene: null });
  expect(undone).toEqual(draft);
});

it('releases edited files only', () => {
  const release = jest.fn();
  const draft = createMediaDraft(stored, 0);
  releaseMediaDrafts([draft, updateMediaDraft(draft, { image: file, scene })], release);
  expect(release.mock.calls).toEqual([['file:///b', 'https://a']]);
});

it.each([
  [0, 2, 'BCA'],
  [2, 0, 'CAB'],
  [1, 1, null],
  [0, 3, null],
  [-1, 0, null],
])('moves from %s to %s', (from, to, order) => {
  const drafts = ['A', 'B', 'C'].map((uri) => createMediaDraft({ ...file, uri }, 0));
  const moved = moveMediaDraft(drafts, from, to);
  if (order) expect(moved.map((draft) => draft.image.uri).join('')).toBe(order);
  else expect(moved).toBe(drafts);
});
