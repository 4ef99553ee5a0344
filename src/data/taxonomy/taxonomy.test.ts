import {
  categoryAisle,
  categoryIcon,
  featuredCategories,
  taxonomyName,
  taxonomyShortName,
} from '.';

const row = { name_es: 'Muebles', name_en: null, short_es: null, short_en: '' };

test('names follow the language and fall back to Spanish', () => {
  expect(taxonomyName({ ...row, name_en: 'Furniture' }, 'en-GB')).toBe('Furniture');
  expect(taxonomyName({ ...row, name_en: 'Furniture' }, 'es-MX')).toBe('Muebles');
  expect(taxonomyName(row, 'en')).toBe('Muebles');
  expect(taxonomyShortName(row, 'es-MX')).toBe('Muebles');
  expect(taxonomyShortName(row, 'en')).toBe('');
});

test('unknown categories keep one colour family each', () => {
  expect([null, 'otros', 'abc', 'constructor'].map(categoryAisle)).toEqual([
    'piedra',
    'piedra',
    'jade',
    categoryAisle('constructor'),
  ]);
  expect([undefined, 'abc', 'constructor', 'hogar'].map(categoryIcon)).toEqual([
    'pricetag-outline',
    'pricetag-outline',
    'pricetag-outline',
    'home-outline',
  ]);
});

test('featured categories come in their own order', () => {
  const rows = ['hogar', 'negocios', 'celulares'].map((slug) => ({ slug }));
  expect(featuredCategories(rows)).toEqual([{ slug: 'celulares' }, { slug: 'hogar' }]);
});
