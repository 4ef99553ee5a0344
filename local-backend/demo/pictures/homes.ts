/*
 * Lists the interiors that the backdrops draw on. A spot refers to a home by its index in HOMES,
 * and the scene decides which parts of it appear.
 */
import type { Surface } from './surfaces';

/** The same colours and things return in the photos of one person. */
export type Home = {
  wall: [light: string, dark: string];
  /**
   * The three surfaces belong to different scenes: table to the table, floor to the floor, and
   * cloth to the view from above.
   */
  table: Surface;
  floor: Surface;
  cloth: Surface;
  /**
   * Icon names for the blurred background of the table scene; a name without a drawing or an icon
   * makes the rendering throw.
   */
  things: string[];
};

/**
 * Homes are chosen by position, so inserting, removing or moving one changes which home an index
 * means.
 */
export const HOMES: Home[] = [
  {
    wall: ['#fbeedd', '#dcb896'],
    table: 'oak',
    floor: 'oak',
    cloth: 'linen',
    things: ['potted-plant', 'books', 'framed-picture'],
  },
  {
    wall: ['#f7dcc8', '#d99a7a'],
    table: 'pine',
    floor: 'clay',
    cloth: 'sarape',
    things: ['cactus', 'amphora', 'candle'],
  },
  {
    wall: ['#dfe6d3', '#9fb08d'],
    table: 'walnut',
    floor: 'walnut',
    cloth: 'pine',
    things: ['potted-plant', 'candle', 'amphora'],
  },
  {
    wall: ['#fbeab8', '#e6bc6a'],
    table: 'marble',
    floor: 'concrete',
    cloth: 'petate',
    things: ['bouquet', 'mirror', 'hot-beverage'],
  },
  {
    wall: ['#f3d3cb', '#cf9487'],
    table: 'linen',
    floor: 'pine',
    cloth: 'oak',
    things: ['books', 'mantelpiece-clock', 'bouquet'],
  },
  {
    wall: ['#fdf8ef', '#e0d2bf'],
    table: 'walnut',
    floor: 'mosaic',
    cloth: 'mosaic',
    things: ['cactus', 'basket', 'window'],
  },
  {
    wall: ['#cfdfe3', '#84a5b0'],
    table: 'oak',
    floor: 'pine',
    cloth: 'walnut',
    things: ['potted-plant', 'radio', 'framed-picture'],
  },
  {
    wall: ['#e9e4f5', '#b3a9d1'],
    table: 'marble',
    floor: 'oak',
    cloth: 'marble',
    things: ['potted-plant', 'basket', 'candle'],
  },
  {
    wall: ['#e4ddd3', '#a99c8d'],
    table: 'pine',
    floor: 'concrete',
    cloth: 'concrete',
    things: ['package', 'potted-plant', 'books'],
  },
  {
    wall: ['#dff1ea', '#94c4b5'],
    table: 'marble',
    floor: 'clay',
    cloth: 'linen',
    things: ['sunflower', 'amphora', 'potted-plant'],
  },
];
