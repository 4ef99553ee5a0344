/*
 * Plans the photos of a listing without rendering them. planAlbum draws the number of photos and
 * their shapes from a Chance made from the title, and gives each photo a take function that does
 * the costly work only when it is called. VIEWS sets the framing by photo index, and SCENE_OF
 * supplies a scene where the picture string names none.
 */
import type { Scene } from './backdrops';
import { backdrop } from './backdrops';
import { cutOut } from './cut-outs';
import { HOMES } from './homes';
import type { Shape } from './photo';
import { SHAPES, takePhoto } from './photo';
import { Chance } from './random';

/** One photo before it is taken: its size is needed long before its bytes. */
export type PlannedPhoto = { width: number; height: number; take(): Promise<Buffer> };

/**
 * Keys hold one slug or two. The longer key is looked up first, so hogar/jardin gets the garden
 * although hogar alone gets the table.
 */
const SCENE_OF: Record<string, Scene> = {
  muebles: 'floor',
  electrodomesticos: 'floor',
  'electrodomesticos/pequenos': 'table',
  'electronica/audifonos': 'above',
  hogar: 'table',
  herramientas: 'above',
  'ropa-mujer': 'above',
  'ropa-hombre': 'above',
  'accesorios/joyeria': 'above',
  'accesorios/lentes': 'above',
  'accesorios/relojes': 'above',
  bebes: 'floor',
  'bebes/ropa-bebe': 'above',
  'juguetes/exterior': 'floor',
  'juguetes/ropa-ninos': 'above',
  'fandom/cartas': 'above',
  'fandom/kpop': 'above',
  'medios/libros': 'above',
  instrumentos: 'floor',
  'deportes/campismo': 'garden',
  'deportes/futbol': 'garden',
  deportes: 'floor',
  ciclismo: 'floor',
  'ciclismo/bicicletas': 'street',
  vehiculos: 'street',
  'vehiculos/refacciones': 'floor',
  mascotas: 'floor',
  'hogar/jardin': 'garden',
  boletos: 'above',
};

const SHARES: [Shape, number][] = [
  ['3:4', 0.5],
  ['4:3', 0.2],
  ['1:1', 0.14],
  ['9:16', 0.11],
  ['16:9', 0.05],
];

/** The photos of one listing: the whole thing first, then other sides and details. */
export function planAlbum(seller: string, kind: string[], picture: string, title: string) {
  const chance = new Chance(title);
  const [things = '', scene] = picture.split(' @');
  const names = things.split('+');
  const first =
    (scene as Scene) ?? SCENE_OF[kind.slice(0, 2).join('/')] ?? SCENE_OF[kind[0]!] ?? 'table';
  const home = HOMES[new Chance(seller).whole(0, HOMES.length - 1)]!;
  const usual = shapeFor(chance);
  // No number here may exceed the six entries of VIEWS, which are read by index.
  const count = chance.pick([1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 5, 6]);

  return Array.from({ length: count }, (_, index): PlannedPhoto => {
    const shape = chance.happens(0.75) ? usual : shapeFor(chance);
    const [width, height] = SHAPES[shape];
    const seed = `${title} ${index}`;
    const view = VIEWS[index]!;
    // isElsewhere matters only when the first scene is a table; any other scene is kept for the
    // whole album.
    const scenes: Scene[] = view.isElsewhere && first === 'table' ? ['above'] : [first];
    const take = async () => {
      // A Chance made afresh from title and index keeps each photo independent of the order in
      // which photos are taken.
      const own = new Chance(seed);
      const [place, objects] = await Promise.all([
        backdrop(home, scenes[0]!, index === 0 ? chanceTake(title) : 1 - chanceTake(title)),
        Promise.all((view.isAlone ? names.slice(0, 1) : names).map(cutOut)),
      ]);
      const fill = own.between(...view.fill) * (first === 'street' || first === 'floor' ? 1.12 : 1);
      return takePhoto({ backdrop: place, objects, shape, fill, chance: own });
    };
    return { width, height, take };
  });
}

const chanceTake = (title: string) => new Chance(title).whole(0, 1);

const VIEWS: { fill: [number, number]; isAlone?: boolean; isElsewhere?: boolean }[] = [
  { fill: [0.6, 0.76] },
  { fill: [0.7, 0.85], isAlone: true },
  { fill: [1.15, 1.35], isAlone: true },
  { fill: [0.45, 0.55], isElsewhere: true },
  { fill: [1.4, 1.6], isAlone: true },
  { fill: [0.62, 0.7], isElsewhere: true, isAlone: true },
];

function shapeFor(chance: Chance): Shape {
  // Shares are taken off the draw until it falls below zero: 0.75 becomes 0.25, 0.05, then -0.09,
  // which picks 1:1.
  let left = chance.next();
  return SHARES.find(([, share]) => (left -= share) < 0)?.[0] ?? '3:4';
}
