export interface Size {
  width: number;
  height: number;
}

export interface Point {
  x: number;
  y: number;
}

export interface Rect extends Point, Size {}

/** Turns a point around the origin, clockwise on screen. */
export function turnPoint({ x, y }: Point, radians: number): Point {
  const cos = Math.cos(radians);
  const sin = Math.sin(radians);
  return { x: x * cos - y * sin, y: x * sin + y * cos };
}

/** Where a point lies after quarter turns clockwise; `size` is the picture's size before them. */
export function rotatePoint({ x, y }: Point, size: Size, turns: number): Point {
  switch (turns) {
    case 1:
      return { x: size.height - y, y: x };
    case 2:
      return { x: size.width - x, y: size.height - y };
    case 3:
      return { x: y, y: size.width - x };
    default:
      return { x, y };
  }
}

export const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

export const toDegrees = (radians: number) => (radians * 180) / Math.PI;

/** The same angle in 0 ≤ r < 2π. */
export function normalizeAngle(radians: number) {
  const full = 2 * Math.PI;
  const rest = radians % full;
  const positive = rest < 0 ? rest + full : rest;
  return positive >= full ? 0 : positive;
}

const shortSide = ({ width, height }: Size) => Math.max(1, Math.min(width, height));

/** A fraction of the picture's short side in base px. */
export function stepToBasePx(fraction: number, base: Size) {
  return Math.max(1, fraction * shortSide(base));
}

/** The output size whose longer side is at most `max`. */
export function boundExportSize(size: Size, max: number): Size {
  const width = Math.max(1, Math.round(size.width));
  const height = Math.max(1, Math.round(size.height));
  const longer = Math.max(width, height);
  if (!Number.isFinite(longer) || longer <= max) return { width, height };
  const scale = max / longer;
  return {
    width: Math.max(1, Math.round(width * scale)),
    height: Math.max(1, Math.round(height * scale)),
  };
}
