import { icons } from '@iconify-json/fluent-emoji';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

import { mix } from './colours';

/** An SVG element that shows one of our drawings or, where there is none, a colour icon. */
export function icon(name: string, x: number, y: number, size: number): string {
  const place = `x="${x}" y="${y}" width="${size}" height="${size}"`;
  const file = join(__dirname, 'drawings', `${name}.svg`);
  if (existsSync(file)) return shaded(readFileSync(file, 'utf8')).replace('<svg', `<svg ${place}`);
  const body = icons.icons[name]?.body;
  if (!body) throw new Error(`There is no picture called ${name}`);
  return `<svg ${place} viewBox="0 0 32 32">${body}</svg>`;
}

/** The drawings have flat colours. Shading rounds them off, so that they fit in with the icons. */
function shaded(drawing: string): string {
  const colours = new Set<string>();
  const body = drawing.replace(/fill="#(\w{6})"/g, (_, colour: string) => {
    colours.add(colour);
    return `fill="url(#face${colour})" stroke="url(#edge${colour})" stroke-width=".9"`;
  });
  const gradient = (id: string, colour: string, light: number, dark: number) =>
    `<linearGradient id="${id}${colour}" x2=".35" y2="1">
      <stop stop-color="${mix(`#${colour}`, '#ffffff', light)}"/>
      <stop offset=".45" stop-color="#${colour}"/>
      <stop offset="1" stop-color="${mix(`#${colour}`, '#3a1f4d', dark)}"/></linearGradient>`;
  const gradients = [...colours].map(
    (colour) => gradient('face', colour, 0.14, 0.14) + gradient('edge', colour, 0.34, 0.32),
  );
  return body.replace('</svg>', `${gradients.join('')}</svg>`);
}
