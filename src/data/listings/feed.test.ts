import { QueryClient } from '@tanstack/react-query';

import { readingAnew } from './feed';

test.each([
  ['read a few steps on', [19.43262, -99.13318, 10], true],
  ['read in the next town', [19.2826, -99.6557, 10], false],
  ['read with another radius', [19.4326, -99.1332, 30], false],
])('a feed %s', (_, key, isSame) => {
  const requestKey = (queryKey: number[]) =>
    readingAnew(new QueryClient(), queryKey, async () => [], 0).requestKey;
  expect(requestKey(key) === requestKey([19.4326, -99.1332, 10])).toBe(isSame);
});
