import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { storedFiles } from '@/data/testing/listings';
import { disturb, restoreNetwork } from '@/data/testing/network';
import { openScreen, press, signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import { useUpdateAvatar, useUpdateProfileBackground } from './photos';

const backend = withLocalBackend();

const WRITE = /profiles\?id=eq/;

let userId = '';
beforeEach(async () => {
  restoreNetwork();
  userId = (await signInAsNewPerson(backend.current)).id;
});

const storedRow = async () =>
  (await sql<Record<string, string | null>>('select * from profiles where id = $1', userId))[0]!;

async function withAvatar() {
  const { result } = await openScreen(useUpdateAvatar);
  const change = () => press(() => result.current.mutateAsync(takePhoto()));
  const oldPath = await change();
  restoreNetwork();
  return { change, oldPath };
}

test.each([
  ['the answer comes', () => {}],
  ['the answer is lost', () => disturb(WRITE, 'answer-lost')],
])('a new avatar replaces the old file when %s', async (_case, accident) => {
  const { change, oldPath } = await withAvatar();
  accident();
  const path = await change();
  expect(path).not.toBe(oldPath);
  expect((await storedRow()).avatar_url).toBe(path);
  expect(await storedFiles(userId)).toEqual([path]);
});

test.each([
  ['never arrives', () => disturb(WRITE, 'cut', 2)],
  ['is refused', () => disturb(WRITE, { status: 400, body: { code: 'P0001', message: 'no' } })],
  ['changes no row', () => sql('alter policy "owner changes" on profiles using (false)')],
])('the old avatar alone stays when the write %s', async (_case, accident) => {
  const { change, oldPath } = await withAvatar();
  await accident();
  const outcome = await change();
  await sql('alter policy "owner changes" on profiles using (true)');
  expect(outcome).toHaveProperty('message');
  expect((await storedRow()).avatar_url).toBe(oldPath);
  expect(await storedFiles(userId)).toEqual([oldPath]);
});

test('the photo that is in use stays, also when nobody heard that it is', async () => {
  const { change } = await withAvatar();
  disturb(WRITE, 'answer-lost', 2);
  expect(await change()).toHaveProperty('message');
  expect(await storedFiles(userId)).toContain((await storedRow()).avatar_url);
});

test('of two covers saved in a row the second stays, however slow the first', async () => {
  const { result } = await openScreen(() => [
    useUpdateProfileBackground(),
    useUpdateProfileBackground(),
  ]);
  disturb(WRITE, { delayMs: 300 });
  const [first, second] = result.current;
  await press(() =>
    Promise.all([first!.mutateAsync({ theme: 'garden' }), second!.mutateAsync({ theme: 'night' })]),
  );
  expect((await storedRow()).background_theme).toBe('night');
});

test('a cover keeps its photo through a new theme, until it is replaced or removed', async () => {
  const { result } = await openScreen(useUpdateProfileBackground);
  const save = (change: Parameters<typeof result.current.mutate>[0]) =>
    press(() => result.current.mutateAsync(change));

  const first = await save({ theme: 'garden', image: takePhoto() });
  expect(await save({ theme: 'night' })).toBe(first);
  expect(await storedRow()).toMatchObject({
    background_theme: 'night',
    background_image_path: first,
  });
  await sql(`update profiles set background_theme = 'cobalt' where id = $1`, userId);
  const second = await save({ image: takePhoto() });
  expect((await storedRow()).background_theme).toBe('cobalt');
  expect(await storedFiles(userId)).toEqual([second]);
  expect(await save({ theme: 'default', image: takePhoto(), removeImage: true })).toBeNull();
  expect(await storedFiles(userId)).toEqual([]);
});
