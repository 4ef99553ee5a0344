import { Chance } from './chance';
import type { Listing, Person } from './people';
import { HOMES } from './pictures/homes';
import type { Recipe, Scene, Shape } from './pictures/recipe';

/** Where a kind of thing is photographed; all else stands on a table. */
const SCENE_OF: Record<string, Scene> = {
  'accesorios/joyeria': 'above',
  'accesorios/lentes': 'paper',
  'accesorios/relojes': 'above',
  bebes: 'floor',
  'bebes/ropa-bebe': 'above',
  belleza: 'paper',
  boletos: 'above',
  calzado: 'paper',
  celulares: 'paper',
  ciclismo: 'above',
  'ciclismo/bicicletas': 'street',
  'ciclismo/patines-electricos': 'street',
  deportes: 'floor',
  'deportes/campismo': 'garden',
  'deportes/futbol': 'garden',
  electrodomesticos: 'floor',
  'electrodomesticos/pequenos': 'table',
  'electronica/audifonos': 'above',
  'fandom/cartas': 'above',
  'fandom/figuras': 'paper',
  herramientas: 'above',
  'hogar/jardin': 'garden',
  instrumentos: 'floor',
  'juguetes/exterior': 'garden',
  mascotas: 'floor',
  medios: 'above',
  muebles: 'floor',
  'ropa-hombre': 'above',
  'ropa-mujer': 'above',
  salud: 'floor',
  servicios: 'paper',
  vehiculos: 'street',
  'videojuegos/juegos': 'above',
};

const SHAPES: Shape[] = ['3:4', '3:4', '3:4', '3:4', '9:16', '1:1', '1:1', '4:3', '4:3', '16:9'];

/** The whole thing first, then other sides and details. */
const VIEWS = [
  { fill: 0.74, corner: 0 },
  { fill: 0.62, corner: 1, isMirrored: true },
  { fill: 1.25, corner: 0 },
  { fill: 0.5, corner: 0 },
  { fill: 1.5, corner: 1, isMirrored: true },
  { fill: 0.8, corner: 1 },
];

const homeOf = ({ username }: Person) => new Chance(username).whole(0, HOMES.length - 1);

/** The photos of a listing. Chats and reviews pass a seed of their own to get others of it. */
export function albumOf({ seller, kind, picture, title }: Listing, seed = title): Recipe[] {
  const chance = new Chance(seed);
  const [objects = '', chosen] = picture.split(' @');
  const [category = '', subcategory] = kind.split('/');
  const scene =
    (chosen as Scene | undefined) ??
    SCENE_OF[`${category}/${subcategory}`] ??
    SCENE_OF[category] ??
    'table';
  const usual = chance.pick(SHAPES);
  const firstCorner = chance.whole(0, 1);
  const count = chance.pick([1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 6]);

  return VIEWS.slice(0, count).map(({ fill, corner, isMirrored }, index) => ({
    spot: { home: homeOf(seller), scene, corner: (firstCorner + corner) % 2 },
    objects: objects.split('+').slice(0, fill > 1 ? 1 : 2),
    shape: chance.happens(0.8) ? usual : chance.pick(SHAPES),
    fill: fill * chance.between(0.92, 1.06),
    isMirrored,
    seed: `${seed} ${index}`,
  }));
}

export const avatarOf = (person: Person, picture: string): Recipe => ({
  spot: { home: homeOf(person), scene: 'paper', corner: person.name.length % 2 },
  objects: [picture],
  shape: 'avatar',
  fill: 0.72,
  seed: person.username,
});

export const coverOf = (person: Person): Recipe => ({
  spot: { home: homeOf(person), scene: person.name.length % 2 ? 'garden' : 'above', corner: 0 },
  objects: [],
  shape: '16:9',
  fill: 1,
  seed: person.username,
});
