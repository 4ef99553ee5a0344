import sharp from 'sharp';

import { iconBody } from './icons';
import type { Raster } from './raster';
import { trimmed } from './raster';

const SIZE = 720;
const known = new Map<string, Promise<Raster>>();

/** An object without background; "dress:120" turns its colours by 120 degrees. */
export function cutOut(name: string): Promise<Raster> {
  const cached = known.get(name) ?? draw(name);
  known.set(name, cached);
  return cached;
}

async function draw(name: string): Promise<Raster> {
  const [icon = '', hue] = name.split(':');
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"
    width="${SIZE}" height="${SIZE}" viewBox="0 0 32 32">${iconBody(icon)}</svg>`;
  const drawn = sharp(Buffer.from(svg)).ensureAlpha();
  if (hue) drawn.modulate({ hue: Number(hue) });
  const object = trimmed({ data: await drawn.raw().toBuffer(), width: SIZE, height: SIZE });
  light(object);
  return object;
}

/** Light falls from the upper left on everything. */
function light({ data, width, height }: Raster) {
  for (let y = 0, at = 0; y < height; y++) {
    for (let x = 0; x < width; x++, at += 4) {
      const depth = (x / width + y / height) / 2;
      const shine = Math.max(0, 0.42 - depth) * 0.42;
      const shade = 1 - Math.max(0, depth - 0.5) * 0.5;
      data[at] = (data[at]! + (255 - data[at]!) * shine) * shade;
      data[at + 1] = (data[at + 1]! + (246 - data[at + 1]!) * shine) * shade * 0.99;
      data[at + 2] = (data[at + 2]! + (222 - data[at + 2]!) * shine) * shade * 0.97;
    }
  }
}
