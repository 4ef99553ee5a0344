import { normalizeText } from '@/data/normalize-text';

/** Short forms of the states, by their name without accents and capitals. */
export const MX_STATE_ABBREVIATIONS: Readonly<Record<string, string>> = {
  aguascalientes: 'Ags.',
  'baja california': 'BC',
  'baja california sur': 'BCS',
  campeche: 'Camp.',
  chiapas: 'Chis.',
  chihuahua: 'Chih.',
  'ciudad de mexico': 'CDMX',
  coahuila: 'Coah.',
  colima: 'Col.',
  durango: 'Dgo.',
  'estado de mexico': 'Edomex',
  guanajuato: 'Gto.',
  guerrero: 'Gro.',
  hidalgo: 'Hgo.',
  jalisco: 'Jal.',
  michoacan: 'Mich.',
  morelos: 'Mor.',
  nayarit: 'Nay.',
  'nuevo leon': 'NL',
  oaxaca: 'Oax.',
  puebla: 'Pue.',
  queretaro: 'Qro.',
  'quintana roo': 'Q. Roo',
  'san luis potosi': 'SLP',
  sinaloa: 'Sin.',
  sonora: 'Son.',
  tabasco: 'Tab.',
  tamaulipas: 'Tamps.',
  tlaxcala: 'Tlax.',
  veracruz: 'Ver.',
  yucatan: 'Yuc.',
  zacatecas: 'Zac.',
};

/** What people call cities with a long official name; keys as above. */
const CITY_SHORT_NAMES: Readonly<Record<string, string>> = {
  'dolores hidalgo cuna de la independencia nacional': 'Dolores Hidalgo',
  'nanchital de lazaro cardenas del rio': 'Nanchital',
  'san martin texmelucan de labastida': 'San Martín Texmelucan',
  'nuevo san juan parangaricutiro': 'San Juan Nuevo',
  'tultitlan de mariano escobedo': 'Tultitlán',
  'ixtlahuacan de los membrillos': 'Ixtlahuacán',
  'apatzingan de la constitucion': 'Apatzingán',
  'tlaltenango de sanchez roman': 'Tlaltenango',
  'miahuatlan de porfirio diaz': 'Miahuatlán',
  'yahualica de gonzalez gallo': 'Yahualica',
  'soledad de graciano sanchez': 'Soledad',
  'ciudad de huajuapam de leon': 'Huajuapam de León',
  'heroica ciudad de tlaxiaco': 'Tlaxiaco',
  'iguala de la independencia': 'Iguala',
  'progreso de alvaro obregon': 'Progreso de Obregón',
  'tepeji del rio de ocampo': 'Tepeji del Río',
  'tuxpam de rodriguez cano': 'Túxpam',
  'ocozocoautla de espinosa': 'Ocozocoautla',
  'tangancicuaro de arista': 'Tangancícuaro',
  'jerez de garcia salinas': 'Jerez',
  'ciudad general escobedo': 'General Escobedo',
  'ciudad lazaro cardenas': 'Lázaro Cárdenas',
  'ciudad nezahualcoyotl': 'Nezahualcóyotl',
  'ciudad santa catarina': 'Santa Catarina',
  'ciudad manuel doblado': 'Manuel Doblado',
  'ciudad de nanacamilpa': 'Nanacamilpa',
  'villa vicente guerrero': 'Vicente Guerrero',
  'santiago tangamandapio': 'Tangamandapio',
  'mixquiahuala de juarez': 'Mixquiahuala',
  'tacambaro de codallos': 'Tacámbaro',
  'cuencame de ceniceros': 'Cuencamé',
  'cintalapa de figueroa': 'Cintalapa',
  'coscomatepec de bravo': 'Coscomatepec',
  'brisenas de matamoros': 'Briseñas',
  'la penita de jaltomba': 'La Peñita',
  'tepatitlan de morelos': 'Tepatitlán',
  'ixhuatlan del sureste': 'Ixhuatlán',
};

export const normalizeCityText = normalizeText;

function lookUp(table: Readonly<Record<string, string>>, name: string): string {
  const key = normalizeCityText(name);
  return Object.hasOwn(table, key) ? table[key]! : name;
}

export const abbreviateState = (stateName: string) => lookUp(MX_STATE_ABBREVIATIONS, stateName);

export const shortCityName = (cityName: string) => lookUp(CITY_SHORT_NAMES, cityName);

type NamedCity = { name: string; state_name?: string | null };

/** Ciudad de México lies in the state of the same name, which is said once. */
const stateToName = ({ name, state_name }: NamedCity) =>
  state_name && normalizeCityText(state_name) !== normalizeCityText(name) ? state_name : null;

export function formatCityLabel(city?: NamedCity | null): string | null {
  if (!city?.name) return null;
  const state = stateToName(city);
  return state ? `${city.name}, ${state}` : city.name;
}

export function formatCityLabelCompact(city?: NamedCity | null): string | null {
  if (!city?.name) return null;
  const state = stateToName(city);
  return state
    ? `${shortCityName(city.name)}, ${abbreviateState(state)}`
    : shortCityName(city.name);
}
