/*
 * Draws the square background of a photo as SVG text and renders it to raw pixels. A function in
 * SCENES returns a far part, which is blurred, and a near part, which stays sharp; shaded corners
 * and, for some scenes, sunlight go on top. Every random choice comes from one Chance made from
 * the spot, so the order of the draws is part of the result. HORIZON ties the scenes to the
 * placing of objects, which reads the same numbers.
 */
import sharp from 'sharp';

import { Chance } from '../chance';
import { mix } from './colours';
import type { Home } from './homes';
import { HOMES } from './homes';
import { icon } from './icons';
import type { Raster } from './raster';
import { SVG } from './raster';
import { keepRecent } from './recent';
import type { Scene, Spot } from './recipe';
import type { Surface } from './surfaces';
import { colourOf, fromAbove, SIDE } from './surfaces';

/** Where the ground begins in a backdrop, as a share of its height; 0 where there is none. */
export const HORIZON: Record<Scene, number> = {
  table: 0.56,
  floor: 0.6,
  above: 0,
  wall: 0,
  paper: 0.56,
  street: 0.64,
  garden: 0.6,
};

export const backdrop = keepRecent(8, async (spot: Spot): Promise<Raster> => {
  // The whole spot is the seed, so a change to any of its fields, or to their order, changes the
  // seed too.
  const chance = new Chance(JSON.stringify(spot));
  const { far = '', near = '' } = SCENES[spot.scene](HOMES[spot.home]!, chance);
  // Only street and garden count as outside; above, wall and paper get the window light as well.
  const isInside = spot.scene !== 'street' && spot.scene !== 'garden';
  // SVG paints in the order of the text: the far part first, the near part over its lower edge,
  // the light last.
  const svg = `${SVG} width="${SIDE}" height="${SIDE}">${far && (await blurred(far, 2.2))}${near}
    ${await blurred((isInside ? sunlight(chance) : '') + corners(), 3)}</svg>`;
  const data = await sharp(Buffer.from(svg)).ensureAlpha().raw().toBuffer();
  return { data, width: SIDE, height: SIDE };
});

const SMALL = 256;

/** What lies out of focus is drawn small and enlarged, which takes a tenth of the time. */
async function blurred(content: string, radius: number): Promise<string> {
  // The viewBox lets callers keep using SIDE coordinates. The radius, however, counts in the small
  // pixels, so the blur grows by SIDE / SMALL when the image is enlarged.
  const svg = `${SVG} width="${SMALL}" height="${SMALL}" viewBox="0 0 ${SIDE} ${SIDE}">${content}</svg>`;
  // PNG keeps the transparency that the light and the corners need. The image is decoded again at
  // once, so little effort goes into compression.
  const image = await sharp(Buffer.from(svg)).blur(radius).png({ compressionLevel: 1 }).toBuffer();
  return `<image width="${SIDE}" height="${SIDE}" xlink:href="data:image/png;base64,${image.toString('base64')}"/>`;
}

const SCENES: Record<Scene, (home: Home, chance: Chance) => { far?: string; near?: string }> = {
  table: (home, chance) => {
    // Things stand 20 below the edge of the table, and the sharp table top painted later covers
    // their lowest part.
    const y = SIDE * HORIZON.table;
    return {
      far: wall(home) + standing(home.things, y + 20, 430, chance),
      near: ahead(home.table, y, chance),
    };
  },
  floor: (home, chance) => {
    const y = SIDE * HORIZON.floor;
    // The board reaches 2 below the horizon, so that the floor drawn after it leaves no slit.
    const board = `<rect y="${y - 44}" width="${SIDE}" height="46" fill="#fbf5ec"/>
      <rect y="${y - 46}" width="${SIDE}" height="4" fill="#5b4030" opacity=".25"/>`;
    return {
      far: wall(home) + hung(chance),
      near: board + ahead(home.floor, y, chance) + rug(chance),
    };
  },
  above: (home, chance) => {
    const turn = chance.pick([0, 0, 90, 12, -8]);
    // A slanted square would leave the corners bare. At 12 degrees it needs a scale of about 1.19,
    // so 1.3 is enough; 0 and 90 degrees need none.
    const near = `<g transform="rotate(${turn} 640 640) translate(640 640) scale(${turn % 90 ? 1.3 : 1}) translate(-640 -640)">
      ${fromAbove(home.cloth, chance)}</g>`;
    return { near };
  },
  wall: (home) => ({ near: wall(home) }),
  paper: (_, chance) => {
    const colour = chance.pick(PAPERS);
    // There is no edge between back and ground: the colour turns lighter between 58% and 72% of
    // the height, just below HORIZON.paper.
    const near = `<linearGradient id="paper" x2="0" y2="1"><stop stop-color="${mix(colour, '#ffffff', 0.3)}"/>
      <stop offset=".58" stop-color="${colour}"/><stop offset=".72" stop-color="${mix(colour, '#ffffff', 0.45)}"/></linearGradient>
      <rect width="${SIDE}" height="${SIDE}" fill="url(#paper)"/>`;
    return { near };
  },
  street: (_, chance) => {
    const y = SIDE * HORIZON.street;
    const [front, band] = chance.pick(FRONTS);
    const windowX = chance.whole(760, 940);
    const far = `<rect width="${SIDE}" height="${SIDE}" fill="${front}"/>
      <rect x="${chance.whole(60, 240)}" y="${y - 470}" width="230" height="470" rx="8" fill="${band}"/>
      <rect x="${windowX}" y="${y - 430}" width="250" height="230" rx="8" fill="#f7ecd9"/>
      <rect x="${windowX + 14}" y="${y - 416}" width="222" height="202" fill="#6b8791"/>
      <rect y="${y - 130}" width="${SIDE}" height="130" fill="${band}" opacity=".9"/>
      ${icon('deciduous-tree', chance.pick([-160, 940]), y - 700, 640)}`;
    // Pavement, kerb and road overlap downwards from y. The road is as tall as the whole picture,
    // and what passes the lower edge is cut off.
    const near = `<rect y="${y - 12}" width="${SIDE}" height="60" fill="#d9cfc2"/>
      <rect y="${y + 40}" width="${SIDE}" height="14" fill="#8b8178"/>
      <linearGradient id="road" x2="0" y2="1"><stop stop-color="#a49b92"/><stop offset="1" stop-color="#7d756e"/></linearGradient>
      <rect y="${y + 54}" width="${SIDE}" height="${SIDE}" fill="url(#road)"/>`;
    return { far, near };
  },
  garden: (_, chance) => {
    const y = SIDE * HORIZON.garden;
    // Circles are centred above the horizon; the parts that hang below it disappear under the
    // paving.
    const leaves = Array.from({ length: 46 }, () => {
      const green = chance.pick(['#5f9a4f', '#83b562', '#3f7a48', '#a9cc78', '#d7e29a']);
      return `<circle cx="${chance.whole(0, SIDE)}" cy="${chance.whole(0, y)}" r="${chance.whole(30, 110)}" fill="${green}" opacity=".55"/>`;
    }).join('');
    const flowers = standing(
      ['hibiscus', 'potted-plant', 'sunflower', 'cactus'],
      y + 10,
      330,
      chance,
    );
    return {
      far: `<rect width="${SIDE}" height="${SIDE}" fill="#6fa25a"/>${leaves}${flowers}`,
      near: ahead(chance.pick(['pine', 'clay', 'concrete'] as const), y, chance),
    };
  },
};

const PAPERS = ['#f6c3cd', '#b5e0d2', '#b9d7f2', '#d5c6f0', '#fbe09a', '#fbc9a6', '#cfe3ad'];

/**
 * Each pair is the colour of the house front, then that of its door and lower band.
 */
const FRONTS = [
  ['#e8a13c', '#b5482f'],
  ['#d9694a', '#8c3b35'],
  ['#6fa3a8', '#2f5f73'],
  ['#f0d9a8', '#b9653b'],
  ['#e7a6a0', '#a34a55'],
  ['#9db88a', '#4d7257'],
] as const;

const wall = ({ wall: [light, dark] }: Home) =>
  `<radialGradient id="wall" cx=".25" cy=".15" r="1.1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></radialGradient>
  <rect width="${SIDE}" height="${SIDE}" fill="url(#wall)"/>`;

function standing(things: string[], bottom: number, size: number, chance: Chance): string {
  // The first thing takes this side and the second the other, so two never overlap. This works for
  // at most two things, which is the most that is asked for below.
  const left = chance.happens(0.5);
  return chance
    .some(things, chance.whole(1, 2))
    .map((name, index) => {
      const height = size * chance.between(0.75, 1.15);
      const isLeft = left === (index === 0);
      // Icons are square, so height serves as width too. A negative distance lets a thing stick
      // out of the picture by up to 40.
      const x = isLeft ? chance.between(-40, 160) : SIDE - height - chance.between(-40, 160);
      return icon(name, x, bottom - height * 0.95, height);
    })
    .join('');
}

function hung(chance: Chance): string {
  if (chance.happens(0.3)) return '';
  const name = chance.pick(['framed-picture', 'mirror', 'window']);
  // Either place leaves the middle of the wall free: the icon covers 60 to 400 or 840 to 1180.
  return icon(name, chance.pick([60, 840]), 60, 340);
}

function rug(chance: Chance): string {
  if (chance.happens(0.5)) return '';
  const colour = chance.pick(['#c9674a', '#e6c894', '#5f8a86', '#b8505c', '#d7a24a']);
  return `<ellipse cx="640" cy="1010" rx="600" ry="190" fill="${colour}" opacity=".9"/>
    <ellipse cx="640" cy="1010" rx="540" ry="165" fill="none" stroke="#fff3dd" stroke-width="12" opacity=".6"/>`;
}

/** A surface that leads away from the camera: lines run to a point above the edge. */
function ahead(surface: Surface, y: number, chance: Chance): string {
  const [light, dark] = colourOf(surface);
  const gap = surface === 'marble' || surface === 'linen' ? 0 : chance.whole(130, 230);
  let lines = '';
  // A gap of 0 means a surface without boards, and testing it here also prevents an endless loop.
  // Boards start far outside the picture because they draw together towards the horizon: x = 0 at
  // the bottom arrives at 371 there, and only an x near -884 arrives at 0.
  for (let x = -SIDE; gap && x < SIDE * 2; x += gap) {
    const far = 640 + (x - 640) * 0.42;
    // This equals the far end of the next board, so neighbours meet without a gap.
    const next = far + gap * 0.42;
    lines += `<path d="M${far} ${y}L${x} ${SIDE}H${x + gap}L${next} ${y}z" fill="${dark}" opacity="${chance.between(0, 0.4).toFixed(2)}"/>
      <path d="M${far} ${y}L${x} ${SIDE}" stroke="#4a2d1c" stroke-width="3" opacity=".35"/>`;
  }
  if (surface === 'clay' || surface === 'mosaic') {
    // Joints widen towards the camera. The row is raised before it is used in the step, so they
    // lie 0, 56, 134 and 234 below the horizon.
    for (let row = 0, at = y; at < SIDE; row++, at += 34 + row * 22) {
      lines += `<path d="M0 ${at}H${SIDE}" stroke="#f7e7d4" stroke-width="${2 + row}" opacity=".6"/>`;
    }
  }
  return `<linearGradient id="top" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    <rect y="${y}" width="${SIDE}" height="${SIDE - y}" fill="url(#top)"/>${lines}`;
}

/** A window's light across the picture. */
function sunlight(chance: Chance): string {
  const x = chance.between(-200, 500);
  const panes = [0, 1]
    .flatMap((column) => [0, 1, 2].map((row) => [column, row] as const))
    .map(([column, row]) => {
      // Each row moves 130 to the right over 330 down, which roughly continues the slant of a
      // pane, 120 over 300, across the bar between them.
      const left = x + column * 250 + row * 130;
      const top = -60 + row * 330;
      return `<path d="M${left} ${top}h220l120 300h-220z"/>`;
    })
    .join('');
  return `<g fill="#fff1cf" opacity="${chance.between(0.12, 0.34).toFixed(2)}">${panes}</g>`;
}

const corners = () =>
  `<radialGradient id="corner" cx=".45" cy=".45" r=".8"><stop offset=".55" stop-color="#2a140a" stop-opacity="0"/><stop offset="1" stop-color="#2a140a" stop-opacity=".2"/></radialGradient>
  <rect width="${SIDE}" height="${SIDE}" fill="url(#corner)"/>`;
