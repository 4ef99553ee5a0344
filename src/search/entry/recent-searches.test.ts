import AsyncStorage from '@react-native-async-storage/async-storage';

import { createRecentSearches } from './recent-searches';

const KEY = 'brivola:recent-searches';

async function start(stored: string, early?: string) {
  await AsyncStorage.setItem(KEY, stored);
  const recent = createRecentSearches();
  recent.subscribe(() => {});
  if (early) recent.add(early);
  await settled(recent);
  return recent;
}

type RecentSearches = ReturnType<typeof createRecentSearches>;

const settled = (recent: RecentSearches) =>
  new Promise((resolve) => recent.subscribe(() => resolve(null)));

async function storedTerms(recent: RecentSearches) {
  await settled(recent);
  return JSON.parse((await AsyncStorage.getItem(KEY))!);
}

test.each([
  ['["a", 1, "b"]', ['a', 'b']],
  ['{"a": 1}', []],
  ['no json', []],
])('%s is read as %j', async (stored, terms) => {
  expect((await start(stored)).getTerms()).toEqual(terms);
});

test('the newest eight stay, each once and as it was last typed', async () => {
  const recent = await start(JSON.stringify([...'abcdefgh']));
  for (const term of [' C ', '   ', 'i']) recent.add(term);
  expect(await storedTerms(recent)).toEqual([...'iCabdefg']);
  recent.remove('a');
  expect(recent.getTerms()).toEqual([...'iCbdefg']);
  recent.clear();
  expect(await storedTerms(recent)).toEqual([]);
});

test('a term submitted before the list was read joins it', async () => {
  const recent = await start('["mesa"]', 'silla');
  expect(recent.getTerms()).toEqual(['silla', 'mesa']);
  expect(await storedTerms(recent)).toEqual(['silla', 'mesa']);
});

test('two tabs keep the terms of both', async () => {
  const [one, other] = [await start('["mesa"]'), await start('["mesa"]')];
  one.add('silla');
  await settled(one);
  other.add('cama');
  expect(await storedTerms(other)).toEqual(['cama', 'silla', 'mesa']);
  expect(other.getTerms()).toEqual(['cama', 'silla', 'mesa']);
});
