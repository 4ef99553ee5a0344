import { act, renderHook } from '@testing-library/react-native';
import { useState } from 'react';

import { usePicking } from './usePicking';

const save = jest.fn();
const tell = jest.fn();

beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

/** A page with the photo "a" and a picker that has closed, but hasn't answered yet. */
async function openPage() {
  const { result } = renderHook(() => {
    const [photos, setPhotos] = useState('a');
    const picking = usePicking(() => save(photos));
    const add = (source: Promise<string>) =>
      picking.pick(
        () => source,
        (picked) => setPhotos((present) => present + picked),
        tell,
      );
    return { ...picking, add, setPhotos };
  });
  const add = (source: Promise<string>) => act(async () => result.current.add(source));
  const answer = { resolve: (_: string) => {}, reject: (_: Error) => {} };
  await add(new Promise((resolve, reject) => Object.assign(answer, { resolve, reject })));
  return {
    page: result,
    add,
    answer: (settle: (given: typeof answer) => void) => act(async () => settle(answer)),
    pressSave: () => act(async () => void result.current.save()),
  };
}

test('a save runs once the photos are there, with what was changed meanwhile', async () => {
  const { page, answer, pressSave } = await openPage();
  await pressSave();
  await pressSave();
  expect([page.current.isAwaited, save.mock.calls]).toEqual([true, []]);
  act(() => page.current.setPhotos('x'));
  await answer(({ resolve }) => resolve('b'));
  expect([page.current.isAwaited, save.mock.calls]).toEqual([false, [['xb']]]);
});

type Page = Awaited<ReturnType<typeof openPage>>;

test.each([
  {
    what: 'that fails late',
    end: ({ answer }: Page) => answer(({ reject }) => reject(new Error('cloud'))),
    photos: 'ac',
  },
  {
    what: 'without an answer for a minute',
    end: () => act(async () => jest.advanceTimersByTime(60_000)),
    photos: 'acb',
  },
])('a picker $what takes the save back, and holds up no other', async ({ end, photos }) => {
  const opened = await openPage();
  const { page, add, answer, pressSave } = opened;
  await pressSave();
  await end(opened);
  expect(tell).toHaveBeenLastCalledWith(expect.any(Error));
  const { isPicking, isAwaited } = page.current;
  expect([isPicking, isAwaited, save.mock.calls]).toEqual([false, false, []]);

  await add(Promise.resolve('c'));
  await answer(({ resolve }) => resolve('b'));
  expect(tell).toHaveBeenLastCalledWith();
  await pressSave();
  expect(save.mock.calls).toEqual([[photos]]);
});

test('a save that was taken back is not made up for', async () => {
  const { page, answer, pressSave } = await openPage();
  await pressSave();
  await act(async () => page.current.withdraw());
  await answer(({ resolve }) => resolve('b'));
  expect(save).not.toHaveBeenCalled();
  await pressSave();
  expect(save.mock.calls).toEqual([['ab']]);
});
