/*
 * Composes a photo from a recipe: it crops the backdrop, scales each cut-out, adds its shadow and
 * the object itself, and encodes the result as JPEG. Objects either stand on the ground or lie
 * flat in the middle, depending on the horizon and the fill. The recipe's seed drives all draws,
 * in a fixed order.
 */
import sharp from 'sharp';

import { Chance } from '../chance';
import { backdrop, HORIZON } from './backdrops';
import { cutOut } from './cut-outs';
import type { Raster } from './raster';
import { part, paste, pasteShadow } from './raster';
import type { Recipe } from './recipe';
import { SHAPES } from './recipe';
import { SIDE } from './surfaces';

/** Sizes and distances from the middle, as shares of the picture's narrower side. */
const PLACES = {
  alone: [{ size: 1, aside: 0, down: 0 }],
  twins: [
    { size: 0.72, aside: -0.17, down: -0.04 },
    { size: 0.72, aside: 0.17, down: 0.08 },
  ],
  withExtra: [
    { size: 0.88, aside: -0.1, down: -0.02 },
    { size: 0.5, aside: 0.26, down: 0.22 },
  ],
};

export async function takePhoto(recipe: Recipe): Promise<Buffer> {
  const { spot, shape, fill, isMirrored = false } = recipe;
  const [place, objects] = await Promise.all([
    backdrop(spot),
    Promise.all(recipe.objects.map(cutOut)),
  ]);
  const chance = new Chance(recipe.seed);
  const [width, height] = SHAPES[shape];
  const horizon = HORIZON[spot.scene] * SIDE;
  // Puts the horizon 55% down the photo as far as the backdrop allows; the crop must not leave it.
  const top = Math.round(Math.min(Math.max(horizon - height * 0.55, 0), SIDE - height));
  // part copies the pixels, so objects and shadows never reach the backdrop itself.
  const picture = part(place, chance.whole(0, SIDE - width), top, width, height);

  const [first, second] = recipe.objects;
  // Names are compared with their paint, so two colours of one thing are no twins. No layout has
  // room for a third object.
  const places = PLACES[!second ? 'alone' : first === second ? 'twins' : 'withExtra'];
  const side = Math.min(width, height);
  for (const [index, object] of objects.entries()) {
    const { size, aside, down } = places[index]!;
    // The longer side becomes side * fill * size: 900 * 0.7 * 0.5 gives 315.
    const scale = (side * fill * size) / Math.max(object.width, object.height);
    const degrees = spot.scene === 'above' ? chance.between(-12, 12) : 0;
    const placed = await turned(object, scale, degrees, isMirrored);
    const x = Math.round(width * chance.between(0.485, 0.515) + side * aside - placed.width / 2);
    const middle = height / 2 + side * down;
    // Close-ups with a fill of 1 or more, and scenes without a horizon, are centred instead.
    if (horizon && fill < 1) {
      const ground = horizon - top + height * (0.15 + down / 3);
      // The second value keeps the middle of a tall object at 53% of the height or lower.
      stand(picture, placed, x, Math.round(Math.max(ground, height * 0.53 + placed.height / 2)));
    } else {
      lay(picture, placed, x, Math.round(middle - placed.height / 2));
    }
  }
  return sharp(picture.data, { raw: { width, height, channels: 4 } })
    .removeAlpha()
    .jpeg({ quality: 78, optimiseCoding: false })
    .toBuffer();
}

function lay(picture: Raster, object: Raster, x: number, y: number) {
  const { height } = object;
  pasteShadow(picture, object, { x: x + 10, y: y + 16, height, blur: 2, strength: 0.42 });
  paste(picture, object, x, y);
}

function stand(picture: Raster, object: Raster, x: number, feet: number) {
  // A standing object throws a flat shadow, 15% of which shows below its feet.
  const height = Math.max(object.height * 0.13, 40);
  const y = feet - Math.round(height * 0.85);
  pasteShadow(picture, object, { x: x + 18, y, height, blur: 2, strength: 0.45 });
  paste(picture, object, x, feet - object.height);
}

async function turned(object: Raster, scale: number, degrees: number, isMirrored: boolean) {
  const { width, height } = object;
  const image = sharp(object.data, { raw: { width, height, channels: 4 } })
    .resize(Math.round(width * scale), Math.round(height * scale), { kernel: 'cubic' })
    .flop(isMirrored);
  if (degrees) image.rotate(degrees, { background: '#0000' });
  // Turning enlarges the box, so the size must come from the result.
  const { data, info } = await image.raw().toBuffer({ resolveWithObject: true });
  return { data, width: info.width, height: info.height };
}
