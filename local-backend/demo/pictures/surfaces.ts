import type { Chance } from '../chance';

export const SIDE = 1280;

export type Surface =
  | 'oak'
  | 'walnut'
  | 'pine'
  | 'marble'
  | 'clay'
  | 'mosaic'
  | 'linen'
  | 'sarape'
  | 'concrete'
  | 'petate';

const COLOURS: Record<Surface, [light: string, dark: string]> = {
  oak: ['#dcb083', '#b98555'],
  walnut: ['#9c6a48', '#6d4530'],
  pine: ['#f0d3a4', '#d8ab73'],
  marble: ['#f7f3ee', '#ddd5cc'],
  clay: ['#d98b62', '#b5633f'],
  mosaic: ['#efe6d6', '#d3c5ad'],
  linen: ['#f3e9dc', '#d9c8b4'],
  sarape: ['#e9dcc6', '#cdb594'],
  concrete: ['#d8d3cc', '#b3aca3'],
  petate: ['#ecd29d', '#cfa967'],
};

export const colourOf = (surface: Surface) => COLOURS[surface];

const SARAPE = ['#c8452f', '#e9a23b', '#2f6f73', '#f4e3c0', '#7b2d43', '#de6b48', '#3f8f6b'];

/** A surface as seen from straight above. */
export function fromAbove(surface: Surface, chance: Chance): string {
  const [light, dark] = COLOURS[surface];
  const ground = `<rect width="${SIDE}" height="${SIDE}" fill="${light}"/>`;
  switch (surface) {
    case 'oak':
    case 'walnut':
    case 'pine':
      return ground + planks(dark, chance);
    case 'marble':
      return ground + veins(chance);
    case 'clay':
      return ground + tiles(dark, 320, chance);
    case 'mosaic':
      return ground + cementTiles(chance);
    case 'linen':
      return ground + folds(dark, chance);
    case 'sarape':
      return ground + stripes(chance) + weave();
    case 'concrete':
      return ground + clouds(dark, chance);
    case 'petate':
      return ground + mat(dark);
  }
}

function planks(dark: string, chance: Chance): string {
  const width = SIDE / chance.whole(4, 6);
  let drawn = '';
  for (let x = 0; x < SIDE; x += width) {
    drawn += `<rect x="${x}" width="${width}" height="${SIDE}" fill="${dark}" opacity="${chance.between(0.02, 0.35).toFixed(2)}"/>`;
    for (let line = 0; line < 9; line++) {
      const from = x + chance.between(6, width - 6);
      const sway = chance.between(-14, 14);
      drawn += `<path d="M${from} 0C${from + sway} 400 ${from - sway} 800 ${from + sway / 2} ${SIDE}"
        stroke="${dark}" stroke-width="${chance.between(1, 5).toFixed(1)}" fill="none" opacity="${chance.between(0.15, 0.5).toFixed(2)}"/>`;
    }
    drawn += `<rect x="${x - 2}" width="4" height="${SIDE}" fill="#3b2416" opacity=".45"/>`;
  }
  return drawn;
}

function veins(chance: Chance): string {
  return Array.from({ length: 7 }, () => {
    const y = chance.between(-300, SIDE);
    const bend = chance.between(-200, 200);
    return `<path d="M-50 ${y}C300 ${y + bend} 700 ${y + 300 - bend} 1330 ${y + 420}" stroke="#a79f98"
      stroke-width="${chance.between(2, 12).toFixed(1)}" fill="none" opacity="${chance.between(0.12, 0.35).toFixed(2)}"/>`;
  }).join('');
}

function tiles(joint: string, size: number, chance: Chance): string {
  let drawn = '';
  for (let x = 0; x < SIDE; x += size) {
    for (let y = 0; y < SIDE; y += size) {
      drawn += `<rect x="${x + 4}" y="${y + 4}" width="${size - 8}" height="${size - 8}" rx="6" fill="${joint}" opacity="${chance.between(0.05, 0.4).toFixed(2)}"/>`;
    }
    drawn += `<path d="M${x} 0V${SIDE}M0 ${x}H${SIDE}" stroke="#f3e2cf" stroke-width="7" opacity=".7"/>`;
  }
  return drawn;
}

function cementTiles(chance: Chance): string {
  const [main, second] = chance.pick([
    ['#4f7f86', '#d9a05b'],
    ['#a6523c', '#5f7f6a'],
    ['#35618f', '#e0b15a'],
    ['#5f6f52', '#c97b54'],
  ]);
  return `<pattern id="cement" width="320" height="320" patternUnits="userSpaceOnUse">
    <g opacity=".62"><path d="M160 20L200 120 300 160 200 200 160 300 120 200 20 160 120 120z" fill="${main}"/>
    <circle cx="160" cy="160" r="34" fill="#f4ead9"/><circle cx="160" cy="160" r="18" fill="${second}"/>
    <path d="M0 0H90A90 90 0 0 1 0 90zM320 0V90A90 90 0 0 1 230 0zM0 320V230A90 90 0 0 1 90 320zM320 320H230A90 90 0 0 1 320 230z" fill="${second}"/></g>
    <path d="M0 0H320V320H0z" fill="none" stroke="#b9ab95" stroke-width="4"/></pattern>
    <rect width="${SIDE}" height="${SIDE}" fill="url(#cement)"/>`;
}

function folds(dark: string, chance: Chance): string {
  const bands = Array.from({ length: 6 }, () => {
    const x = chance.between(-200, SIDE);
    const lean = chance.between(-260, 260);
    const white = chance.happens(0.5);
    return `<path d="M${x} -60C${x + lean} 400 ${x - lean} 800 ${x + lean} 1340" stroke="${white ? '#fff' : dark}"
      stroke-width="${chance.whole(40, 130)}" fill="none" opacity="${white ? 0.55 : 0.6}"/>`;
  }).join('');
  return `<filter id="fold"><feGaussianBlur stdDeviation="26"/></filter><g filter="url(#fold)">${bands}</g>`;
}

function stripes(chance: Chance): string {
  let drawn = '';
  for (let x = 0; x < SIDE;) {
    const width = chance.pick([10, 16, 28, 44, 90]);
    drawn += `<rect x="${x}" width="${width}" height="${SIDE}" fill="${chance.pick(SARAPE)}" opacity=".8"/>`;
    x += width + chance.pick([0, 6, 30, 120]);
  }
  return drawn;
}

const weave = () => `<pattern id="weave" width="8" height="8" patternUnits="userSpaceOnUse">
  <path d="M0 2H8M0 6H8" stroke="#5a3a22" stroke-width="1.4" opacity=".25"/></pattern>
  <rect width="${SIDE}" height="${SIDE}" fill="url(#weave)"/>`;

function clouds(dark: string, chance: Chance): string {
  const spots = Array.from(
    { length: 16 },
    () =>
      `<ellipse cx="${chance.whole(0, SIDE)}" cy="${chance.whole(0, SIDE)}" rx="${chance.whole(60, 260)}" ry="${chance.whole(40, 160)}"
        fill="${chance.happens(0.5) ? '#fff' : dark}" opacity=".35"/>`,
  ).join('');
  return `<filter id="cloud"><feGaussianBlur stdDeviation="40"/></filter><g filter="url(#cloud)">${spots}</g>`;
}

const mat = (
  dark: string,
) => `<pattern id="mat" width="64" height="64" patternUnits="userSpaceOnUse">
  <path d="M2 8H30M2 16H30M2 24H30M34 40H62M34 48H62M34 56H62M40 2V30M48 2V30M56 2V30M8 34V62M16 34V62M24 34V62"
    stroke="${dark}" stroke-width="4" opacity=".75"/></pattern>
  <rect width="${SIDE}" height="${SIDE}" fill="url(#mat)"/>`;
