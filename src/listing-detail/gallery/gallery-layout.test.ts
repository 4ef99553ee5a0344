import { heroRatio, mosaicOf } from './gallery-layout';

/** Each tile as the number of its photo, with a bracket where a bottom corner is round. */
const sketch = (photoCount: number) =>
  mosaicOf(Array.from({ length: photoCount }, (_, index) => index + 1)).rows.map((row) =>
    row
      .map((tile) => {
        if (!tile) return '_';
        const { borderBottomLeftRadius: left, borderBottomRightRadius: right } = tile.corners;
        return `${left ? '(' : ''}${tile.photo}${right ? ')' : ''}`;
      })
      .join(' '),
  );

test.each([
  [0, []],
  [1, []],
  [2, ['(2)']],
  [3, ['(2 3)']],
  [4, ['(2 3 4)']],
  [5, ['2 3', '(4 5)']],
  [6, ['2 3 4)', '(5 6) _']],
  [8, ['2 3 4)', '(5 6) _']],
])('the mosaic of %i photos', (count, rows) => expect(sketch(count)).toEqual(rows));

test.each([
  [{ width: 500, height: 2000 }, 0.75],
  [{ width: 4000, height: 1000 }, 4 / 3],
  [{ width: 1200, height: 1000 }, 1.2],
  [{ width: null, height: null }, 1],
  [{ width: 100, height: 0 }, 1],
])('the cover of %j is drawn at %d', (size, ratio) => expect(heroRatio(size)).toBe(ratio));
