import AsyncStorage from '@react-native-async-storage/async-storage';

import { createRecentSearches } from './recent-searches';

const KEY = 'brivola:recent-searches';

async function start(stored: string, early?: string) {
  await AsyncStorage.setItem(KEY, stored);
  const recent = createRecentSearches();
  recent.subscribe(() => {});
  if (early) recent.add(early);
  await new Promise((resolve) => recent.subscribe(() => resolve(null)));
  return recent;
}

const storedTerms = async () => JSON.parse((await AsyncStorage.getItem(KEY))!);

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
  expect(await storedTerms()).toEqual([...'iCabdefg']);
  recent.remove('a');
  expect(recent.getTerms()).toEqual([...'iCbdefg']);
  recent.clear();
  expect(await storedTerms()).toEqual([]);
});

test('a term submitted before the list was read joins it', async () => {
  const recent = await start('["mesa"]', 'silla');
  expect(recent.getTerms()).toEqual(['silla', 'mesa']);
  expect(await storedTerms()).toEqual(['silla', 'mesa']);
});
