import { starDistribution, visibleFilters } from './filters';

const tag = (id: number, count: number) => ({ id, count, name_es: 'Puntual', name_en: 'On time' });

test.each([
  [null, []],
  [{ total: 3, tags: [tag(1, 2)] }, []],
  [
    { total: 3, from_sellers: 1, with_photos: 2, negative: 0, tags: [tag(7, 2), tag(1, 0)] },
    ['all 3', 'photos 2', 'from_sellers 1', 'tag:7 2'],
  ],
])('the facets %j offer %j', (facets, chips) =>
  expect(visibleFilters(facets).map(({ key, count }) => `${key} ${count}`)).toEqual(chips),
);

test('the histogram runs from five stars down, also without reviews', () => {
  const ratios = (total: number, stars = {}) =>
    starDistribution({ total, stars }).map(({ ratio }) => ratio);
  expect(ratios(4, { 5: 3, 1: 1 })).toEqual([0.75, 0, 0, 0, 0.25]);
  expect(ratios(0)).toEqual([0, 0, 0, 0, 0]);
});
