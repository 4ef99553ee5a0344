import {
  abbreviateState,
  filterCities,
  formatCityLabel,
  formatCityLabelCompact,
  groupAreaCities,
  searchAreaParams,
  searchAreaShortLabel,
  type City,
} from './cities';

let id = 0;
const city = (name: string, state_name: string, population: number | null = null): City => ({
  id: ++id,
  name,
  state_name,
  population,
});

const cities = [
  city('San Luis Potosí', 'San Luis Potosí', 900),
  city('Santiago de Querétaro', 'Querétaro', 800),
  city('Villa de San Juan', 'Oaxaca', 700),
  city('Tuxsan', 'Veracruz', 600),
  city('Matehuala', 'San Luis Potosí', 500),
  city('León', 'Guanajuato', 400),
  city(' león ', 'guanajuato', 300),
  city('Leon', 'Guanajuato', 0),
  city('Ábrego', 'Sonora'),
  city('Abasolo', 'Sonora'),
];
const found = (text: string) => filterCities(cities, text).map(({ name }) => name);

test('search ranks name starts, later words, other parts and states, larger cities first', () => {
  expect(found('san')).toEqual([
    'San Luis Potosí',
    'Santiago de Querétaro',
    'Villa de San Juan',
    'Tuxsan',
    'Matehuala',
  ]);
  expect(found('  QUERETARO ')).toEqual(['Santiago de Querétaro']);
  expect(found('san  luis')).toEqual(['San Luis Potosí', 'Matehuala']);
});

test.each([
  ['cdmx', 'Ciudad de México'],
  ['Edomex', 'Ecatepec'],
  ['Cd. Juárez', 'Ciudad Juárez'],
  ['ecatepec de morelos', 'Ecatepec'],
])('"%s" finds %s', (text, name) => {
  const known = [
    city('Ciudad de México', 'Ciudad de México'),
    city('Ciudad Juárez', 'Chihuahua'),
    city('Ecatepec', 'Estado de México'),
  ];
  expect(filterCities(known, text)).toEqual([expect.objectContaining({ name })]);
});

test('without a text every city is listed once, those of unknown size last', () => {
  expect(found(' ')).toHaveLength(9);
  expect(found('').slice(-4)).toEqual(['León', 'Leon', 'Abasolo', 'Ábrego']);
  expect(groupAreaCities(cities).map(({ stateName }) => stateName)).toEqual([
    'Guanajuato',
    'Oaxaca',
    'Querétaro',
    'San Luis Potosí',
    'Sonora',
    'Veracruz',
  ]);
});

test('labels', () => {
  const state_name = 'Estado de México';
  expect(formatCityLabel({ name: 'Monterrey', state_name: 'Nuevo León' })).toBe(
    'Monterrey, Nuevo León',
  );
  expect(formatCityLabel({ name: 'Ciudad de México', state_name: 'Ciudad de Mexico' })).toBe(
    'Ciudad de México',
  );
  expect(formatCityLabel({ name: '' })).toBeNull();
  expect(formatCityLabelCompact({ name: 'Ciudad Nezahualcóyotl', state_name })).toBe(
    'Nezahualcóyotl, Edomex',
  );
  expect(['Nuevo Leon', 'Narnia', 'constructor'].map(abbreviateState)).toEqual([
    'NL',
    'Narnia',
    'constructor',
  ]);
});

test('an area sets one filter at most', () => {
  const area = { mode: 'radius', radiusKm: 30 } as const;
  expect(searchAreaParams(area)).toEqual({ cityId: null, stateName: null, radiusKm: 30 });
  expect(searchAreaShortLabel(area, 'Zona')).toBe('30 km');
  expect(searchAreaShortLabel({ mode: 'all' }, 'Zona')).toBe('Zona');
});
