import { chunkUniqueStrings } from './chunk-strings';

it('keeps each string at its first place', () => {
  expect(chunkUniqueStrings(['a', 'b', 'a', 'c', 'b'], 2)).toEqual([['a', 'b'], ['c']]);
  expect(chunkUniqueStrings([], 2)).toEqual([]);
});

it('refuses a size below one', () => {
  expect(() => chunkUniqueStrings(['a'], 0)).toThrow('chunk size must be positive');
});
