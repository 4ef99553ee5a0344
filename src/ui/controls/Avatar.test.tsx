import { initials, onlineDotMetrics, personGlyphSize, placeholderColors } from './Avatar';

jest.mock('@/data/media/Photo', () => ({ Photo: () => null }));

test.each([
  ['Ana López', 'AL'],
  ['ana maría lópez', 'AM'],
  ['  sofía ', 'S'],
  ['   ', ''],
  [null, ''],
  ['🌵 Nopal', '🌵N'],
])('the initials of %p are %p', (name, expected) => {
  expect(initials(name)).toBe(expected);
});

test.each([
  [undefined, 'sage'],
  ['Ana', 'sage'],
  ['Luis', 'gold'],
  ['Sofía', 'tintSoft'],
  ['Mia', 'backgroundSelected'],
  ['\t', 'gold'],
])('%p is drawn on %s', (name, fill) => {
  expect(placeholderColors(name).fill).toBe(fill);
});

test.each([
  [20, 12, 'xs'],
  [27, 12, 'xs'],
  [28, 12, 'sm'],
  [44, 13, 'sm'],
  [48, 14, 'lg'],
  [56, 15, 'lg'],
  [64, 16, 'xl'],
])('at %i across the dot is %i and the glyph %s', (diameter, dot, glyph) => {
  expect(onlineDotMetrics(diameter).size).toBe(dot);
  expect(personGlyphSize(diameter)).toBe(glyph);
});
