/*
 * Turns a name such as "bicycle:teal" into an object on transparent ground. The icon is rendered,
 * trimmed to its outline, repainted if a paint is named, and lit last, because the warm light
 * would shift the hues that repaint measures.
 */
import sharp from 'sharp';

import { repaint } from './colours';
import { icon } from './icons';
import type { Raster } from './raster';
import { SVG, trimmed } from './raster';
import { keepRecent } from './recent';

/** The icons are full of blurs, whose time grows with the area. */
const SIZE = 600;

/** An object without background. */
export const cutOut = keepRecent(12, async (name: string): Promise<Raster> => {
  const [picture = '', paint] = name.split(':');
  const svg = `${SVG} width="${SIZE}" height="${SIZE}">${icon(picture, 0, 0, SIZE)}</svg>`;
  const data = await sharp(Buffer.from(svg)).ensureAlpha().raw().toBuffer();
  const object = trimmed({ data, width: SIZE, height: SIZE });
  if (paint) repaint(object, paint);
  light(object);
  return object;
});

/** Light falls from the upper left on everything. */
function light({ data, width, height }: Raster) {
  for (let y = 0, at = 0; y < height; y++) {
    for (let x = 0; x < width; x++, at += 4) {
      const depth = (x / width + y / height) / 2;
      // Depth runs from 0 at the upper left towards 1 at the lower right. Shine fades out at 0.42
      // and shade sets in at 0.5.
      const shine = Math.max(0, 0.42 - depth) * 0.3;
      const shade = 1 - Math.max(0, depth - 0.5) * 0.3;
      data[at] = (data[at]! + (255 - data[at]!) * shine) * shade;
      data[at + 1] = (data[at + 1]! + (246 - data[at + 1]!) * shine) * shade * 0.99;
      data[at + 2] = (data[at + 2]! + (222 - data[at + 2]!) * shine) * shade * 0.97;
    }
  }
}
