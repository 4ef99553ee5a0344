export const SHAPES = {
  '3:4': [960, 1280],
  '4:3': [1280, 960],
  '1:1': [1080, 1080],
  '9:16': [720, 1280],
  '16:9': [1280, 720],
  avatar: [480, 480],
} as const;

export type Shape = keyof typeof SHAPES;

export type Scene = 'table' | 'floor' | 'above' | 'wall' | 'paper' | 'street' | 'garden';

/** Where a photo is taken: which home, where in it, and from which of its corners. */
export type Spot = { home: number; scene: Scene; corner: number };

/** All that decides what a photo looks like. */
export type Recipe = {
  spot: Spot;
  /** Names of drawings or icons, the main one first; "dress:green" paints it. */
  objects: string[];
  shape: Shape;
  /** How much of the narrower side the main object fills; above 1 shows a detail. */
  fill: number;
  isMirrored?: boolean;
  seed: string;
};
