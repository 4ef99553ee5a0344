import sharp from 'sharp';

import type { Backdrop } from './backdrops';
import { HORIZON } from './backdrops';
import type { Chance } from './random';
import type { Raster } from './raster';
import { part, paste, pasteShadow } from './raster';
import { SIDE } from './surfaces';

export const SHAPES = {
  '3:4': [960, 1280],
  '4:3': [1280, 960],
  '1:1': [1080, 1080],
  '9:16': [720, 1280],
  '16:9': [1280, 720],
} as const;

export type Shape = keyof typeof SHAPES;

type Setting = {
  backdrop: Backdrop;
  objects: Raster[];
  shape: Shape;
  /** How much of the narrower side the main object fills; above 1 shows a detail. */
  fill: number;
  chance: Chance;
};

export async function takePhoto({
  backdrop,
  objects,
  shape,
  fill,
  chance,
}: Setting): Promise<Buffer> {
  const [width, height] = SHAPES[shape];
  const horizon = HORIZON[backdrop.scene] * SIDE;
  const isFlat = horizon === 0;
  const top = isFlat
    ? chance.whole(0, SIDE - height)
    : Math.round(Math.min(Math.max(horizon - height * 0.5, 0), SIDE - height));
  const picture = part(backdrop.picture, chance.whole(0, SIDE - width), top, width, height);

  const isPair = objects.length > 1;
  for (const [index, object] of objects.entries()) {
    const scale =
      (Math.min(width, height) * fill * (index ? 0.6 : 1)) / Math.max(object.width, object.height);
    const placed = await resized(object, scale, isFlat && fill < 1 ? chance.between(-18, 18) : 0);
    const aside = !isPair ? 0 : index === 0 ? -0.14 : 0.27;
    const x = Math.round(width * (0.5 + aside + chance.between(-0.03, 0.03)) - placed.width / 2);
    if (isFlat) {
      const middle = height * (0.5 + (index ? 0.2 : 0) + chance.between(-0.03, 0.03));
      const y = Math.round(middle - placed.height / 2);
      pasteShadow(picture, placed, {
        x: x + 16,
        y: y + 24,
        height: placed.height,
        blur: 2,
        strength: 0.5,
      });
      paste(picture, placed, x, y);
    } else {
      const ground = horizon - top + (SIDE - horizon) * (index ? 0.62 : 0.45);
      const feet = Math.round(Math.min(ground, height * 0.93));
      const depth = placed.height * 0.2;
      pasteShadow(picture, placed, {
        x: x + 26,
        y: feet - Math.round(depth * 0.72),
        height: depth,
        blur: 3,
        strength: 0.62,
      });
      pasteShadow(picture, placed, { x, y: feet - 22, height: 30, blur: 1, strength: 0.5 });
      paste(picture, placed, x, feet - placed.height);
    }
  }
  return sharp(picture.data, { raw: { width, height, channels: 4 } })
    .removeAlpha()
    .jpeg({ quality: 74 })
    .toBuffer();
}

async function resized(object: Raster, scale: number, degrees: number): Promise<Raster> {
  const image = sharp(object.data, {
    raw: { width: object.width, height: object.height, channels: 4 },
  }).resize(Math.round(object.width * scale), Math.round(object.height * scale), {
    kernel: 'cubic',
  });
  if (degrees) image.rotate(degrees, { background: '#0000' });
  const { data, info } = await image.raw().toBuffer({ resolveWithObject: true });
  return { data, width: info.width, height: info.height };
}
