import { supabase } from '@/data/backend';

import { signChatImagePath } from './sign-paths';

jest.mock('@/data/backend', () => ({ supabase: { functions: { invoke: jest.fn() } } }));

const invoke = supabase.functions.invoke as jest.Mock;
const asked = () => invoke.mock.calls.map(([, { body }]) => body.paths.length);
const signAll = (paths: string[]) =>
  Promise.all(paths.map((path) => signChatImagePath('chat', path).catch(({ message }) => message)));
const MANY = Array.from({ length: 130 }, (_, index) => `p${index}`);

beforeEach(() => {
  invoke.mockReset().mockImplementation(async (_, { body }: { body: { paths: string[] } }) => {
    const known = body.paths.filter((path) => path !== 'lost');
    return { data: { urls: Object.fromEntries(known.map((path) => [path, `url/${path}`])) } };
  });
});

test('one pass is signed together, each path once, and a missing path fails alone', async () => {
  expect(await signAll(['a', 'lost', 'a'])).toEqual([
    'url/a',
    'sign-message-image-download omitted lost',
    'url/a',
  ]);
  await signAll(['a']);
  expect(asked()).toEqual([2, 1]);
});

test('many paths go in calls of sixty, which fail together', async () => {
  invoke.mockResolvedValueOnce({ error: new Error('down') });
  expect(new Set(await signAll(MANY))).toEqual(new Set(['down']));
  expect(asked()).toEqual([60, 60, 10]);
});
