/** Everything here is found by the state and the name that the source gives a town. */
type ByState<Entry> = Record<string, Entry>;

/** What people call a town and type to find it, with its accents. */
export const NAMES: ByState<Record<string, string>> = {
  'Baja California': { Tecolots: 'Tecolotes' },
  Chiapas: { Tuxtla: 'Tuxtla Gutiérrez', Comalapa: 'Frontera Comalapa' },
  Chihuahua: {
    Juárez: 'Ciudad Juárez',
    Cuauhtémoc: 'Ciudad Cuauhtémoc',
    // The source has a smaller place of the plain name elsewhere.
    'José Mariano Jiménez': 'Jiménez',
    'Manuel Ojinaga': 'Ojinaga',
  },
  'Ciudad de México': {
    'Mexico City': 'Ciudad de México',
    'Gustavo Adolfo Madero': 'Gustavo A. Madero',
    'Delegación Cuajimalpa de Morelos': 'Cuajimalpa',
  },
  Coahuila: { Palau: 'Palaú' },
  Colima: { 'Ciudad de Villa de Álvarez': 'Villa de Álvarez', 'Ciudad de Armería': 'Armería' },
  Durango: { 'Victoria de Durango': 'Durango' },
  'Estado de México': {
    'Ecatepec de Morelos': 'Ecatepec',
    'Ciudad Nezahualcoyotl': 'Ciudad Nezahualcóyotl',
    'Naucalpan de Juárez': 'Naucalpan',
    'Santa María Chimalhuacán': 'Chimalhuacán',
    'Ciudad López Mateos': 'Atizapán de Zaragoza',
    Xico: 'Valle de Chalco',
    'Texcoco de Mora': 'Texcoco',
    Cacalomacan: 'Cacalomacán',
    'Jacona de Plancarte': 'Jacona',
  },
  Guanajuato: { 'León de los Aldama': 'León' },
  Guerrero: {
    'Acapulco de Juárez': 'Acapulco',
    'Ixtapa-Zihuatanejo': 'Zihuatanejo',
    'Taxco de Alarcón': 'Taxco',
    'Ciudad de Huitzuco': 'Huitzuco',
    'San Luis de La Loma': 'San Luis de la Loma',
  },
  Hidalgo: {
    'Pachuca de Soto': 'Pachuca',
    'Ciudad Sahagun': 'Ciudad Sahagún',
    'Mixquiahuala de Juarez': 'Mixquiahuala de Juárez',
    'Progreso de Alvaro Obregon': 'Progreso de Obregón',
    Zimapan: 'Zimapán',
    Jaltocan: 'Jaltocán',
  },
  Jalisco: { 'Nicolás R Casillas': 'San Agustín' },
  Michoacán: {
    'Heróica Zitácuaro': 'Zitácuaro',
    'Jiquílpan de Juárez': 'Jiquilpan',
    'Acuítzio del Canje': 'Acuitzio del Canje',
    'Pastor Ortíz': 'Pastor Ortiz',
    Nahuatzén: 'Nahuatzen',
    Taretán: 'Taretan',
  },
  Morelos: {
    'Santiago Tílapa': 'Santiago Tilapa',
    'San Mateo Atarasquíllo': 'San Mateo Atarasquillo',
  },
  Nayarit: { Ruíz: 'Ruiz' },
  'Nuevo León': {
    'Ciudad Apodaca': 'Apodaca',
    'Ciudad Benito Juárez': 'Juárez',
    'Ciudad de Allende': 'Allende',
    'Ciudad Sabinas Hidalgo': 'Sabinas Hidalgo',
    Mazatlan: 'Montemorelos',
  },
  Oaxaca: {
    'Ciudad de Huajuapan de León': 'Huajuapan de León',
    Crucecita: 'Huatulco',
    'San Francisco Ixhuatan': 'San Francisco Ixhuatán',
  },
  Puebla: {
    'San Martin Texmelucan de Labastida': 'San Martín Texmelucan',
    Teziutlan: 'Teziutlán',
    Chinautla: 'Chignautla',
    'San Matias Tlalancaleca': 'San Matías Tlalancaleca',
    'San Salvador El Seco': 'San Salvador el Seco',
    'Santa Maria Coatepec': 'Santa María Coatepec',
    'Villa Avila Camacho': 'Villa Ávila Camacho',
    'Xochitlan Todos Santos': 'Xochitlán Todos Santos',
  },
  Querétaro: {
    'Santiago de Querétaro': 'Querétaro',
    'Santa Rosa Jauregui': 'Santa Rosa Jáuregui',
    'San Jose de los Olvera': 'San José de los Olvera',
  },
  Sinaloa: {
    'Estacion Bamoa': 'Estación Bamoa',
    'San Miguel Zapotitlan': 'San Miguel Zapotitlán',
    Quila: 'Quilá',
  },
  Sonora: {
    'Heroica Guaymas': 'Guaymas',
    'Heroica Caborca': 'Caborca',
    Sonoita: 'Sonoyta',
    Cocorit: 'Cócorit',
    Imuris: 'Ímuris',
    Potam: 'Pótam',
    Vicam: 'Vícam',
  },
  Tabasco: {
    Paraiso: 'Paraíso',
    'Tamulte de las Sabanas': 'Tamulté de las Sabanas',
    Parilla: 'Parrilla',
  },
  Tamaulipas: { 'Heroica Matamoros': 'Matamoros', 'Ursulo Galván': 'Úrsulo Galván' },
  Veracruz: {
    'Xalapa de Enríquez': 'Xalapa',
    'Poza Rica de Hidalgo': 'Poza Rica',
    'Túxpam de Rodríguez Cano': 'Tuxpan',
    'Papantla de Olarte': 'Papantla',
    'Boca del Rio': 'Boca del Río',
    'Valente Diaz': 'Valente Díaz',
    Anahuac: 'Anáhuac',
    Tihuatlan: 'Tihuatlán',
    Tesechoacan: 'Tesechoacán',
  },
  Yucatán: {
    Uman: 'Umán',
    Tecax: 'Tekax',
    Tekoh: 'Tecoh',
    Oxkutzkab: 'Oxkutzcab',
    Cacalchen: 'Cacalchén',
    Chichimila: 'Chichimilá',
    Dzidzantun: 'Dzidzantún',
    Homun: 'Homún',
    Piste: 'Pisté',
    Temozon: 'Temozón',
  },
  Zacatecas: { 'Víctor Rosales': 'Calera', 'San Jose de Lourdes': 'San José de Lourdes' },
};

/** Towns that the source files under a state that they don't lie in. */
export const STATES: ByState<Record<string, string>> = {
  'Baja California': { 'Guerrero Negro': 'Baja California Sur' },
  'Estado de México': {
    Carapán: 'Michoacán',
    Chilchota: 'Michoacán',
    'Jacona de Plancarte': 'Michoacán',
    'Tangancícuaro de Arista': 'Michoacán',
    Tarécuato: 'Michoacán',
  },
  Hidalgo: {
    Salitrillo: 'Estado de México',
    'San Luis Tecuhautitlán': 'Estado de México',
    'Santa Ana Tlachiahualpa': 'Estado de México',
  },
  Puebla: { 'Huautla de Jiménez': 'Oaxaca' },
  Veracruz: {
    Cosolapa: 'Oaxaca',
    'San Pedro Tlanixco': 'Estado de México',
    'Villa Lázaro Cárdenas': 'Puebla',
  },
};

/** Second entries of a town under another spelling, and what is no town. */
export const LEFT_OUT: ByState<string[]> = {
  'Baja California': ['Ciudad Coahuila (Kilómetro Cincuenta y Siete)'],
  Chihuahua: ['Ascención', 'Valentín Gómez Farías', 'Ampliación Colonia Lázaro Cárdenas'],
  Coahuila: ['Coyote'],
  'Estado de México': [
    'Colonia Lindavista',
    'Huixquilucan de Degollado',
    'San Pedro Los Baños',
    'Tecámac de Felipe Villanueva',
    'Teotihuacán de Arista',
    'Tequisistlán Primero',
  ],
  Jalisco: ['Antonio Escobedo', 'Centro de Readaptación Social'],
  Michoacán: ['La Mira Tumbiscatio'],
  Morelos: ['San Pedro Chochula'],
  Nayarit: ['Puga'],
  'Nuevo León': ['Cadereyta'],
  Oaxaca: ['Chahuite', 'Jalapa', 'Las Amilpas'],
  Puebla: [
    'Ciudad de Chiautla de Tapia',
    'Ciudad de Cuetzalan',
    'Ciudad de Tlatlauquitepec',
    'Necaxa',
  ],
  Sinaloa: ['El Dorado', 'Licenciado Benito Juárez (Campo Gobierno)'],
  Sonora: ['El Tobarito', 'Nacozari Viejo'],
  Tabasco: ['Río de Teapa'],
  Tamaulipas: ['Ciudad Camargo', 'Guillermo Zúñiga'],
  Tlaxcala: ['Tetlanohcán'],
  Yucatán: ['Chichén-Itzá'],
};

/**
 * The population orders the lists of cities, so the heart of one of the largest metropolitan areas
 * counts all of it (census of 2020, rounded), and isn't outranked by a suburb of the capital.
 */
export const POPULATIONS: ByState<Record<string, number>> = {
  'Baja California': { Tijuana: 2_160_000 },
  Chihuahua: { Juárez: 1_510_000 },
  'Estado de México': { Toluca: 2_350_000 },
  Guanajuato: { 'León de los Aldama': 1_920_000 },
  Jalisco: { Guadalajara: 5_270_000 },
  'Nuevo León': { Monterrey: 5_340_000 },
  Puebla: { Puebla: 3_200_000 },
  Querétaro: { 'Santiago de Querétaro': 1_590_000 },
};

/** Under their final names. The capital's other quarters and villages lie in one of these. */
export const BOROUGHS = [
  'Álvaro Obregón',
  'Azcapotzalco',
  'Benito Juárez',
  'Coyoacán',
  'Cuajimalpa',
  'Cuauhtémoc',
  'Gustavo A. Madero',
  'Iztacalco',
  'Iztapalapa',
  'Magdalena Contreras',
  'Miguel Hidalgo',
  'Milpa Alta',
  'Tláhuac',
  'Tlalpan',
  'Venustiano Carranza',
  'Xochimilco',
];
