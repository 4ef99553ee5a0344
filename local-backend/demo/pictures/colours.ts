/*
 * Blends hex colours and gives a raster's main colour a new paint. repaint goes over the pixels
 * three times: it measures hue, strength and light, then narrows the strengths to the main hue and
 * finds their mean light, then recolours. It changes the raster in place and leaves alpha alone.
 */
import type { Raster } from './raster';

const PAINTS: Record<string, string> = {
  black: '#3b3842',
  gray: '#9c9ca6',
  white: '#eeebe8',
  beige: '#dfc7a1',
  brown: '#91592f',
  wine: '#932a47',
  red: '#e23b3b',
  orange: '#f58a35',
  yellow: '#f4c53d',
  olive: '#7c8a45',
  green: '#23a06b',
  mint: '#92dcc3',
  teal: '#22a3ac',
  blue: '#3a83e0',
  navy: '#2f4680',
  lilac: '#b99ce8',
  pink: '#f590b8',
};

const bands = (colour: string) => [...Buffer.from(colour.slice(1), 'hex')];

/**
 * A share of 0 gives colour and 1 gives other. Fractions are cut off: black with 0.3 of white is
 * 76.5, stored as 76, so #4c4c4c.
 */
export function mix(colour: string, other: string, share: number): string {
  const to = bands(other);
  const mixed = bands(colour).map((value, band) => value + (to[band]! - value) * share);
  return `#${Buffer.from(mixed).toString('hex')}`;
}

const clamped = (value: number) => Math.min(Math.max(value, 0), 1);

/** Paints what has an object's main colour anew, and keeps its light and shade. */
export function repaint({ data }: Raster, paint: string) {
  if (!PAINTS[paint]) throw new Error(`There is no paint called ${paint}`);
  const target = bands(PAINTS[paint]);
  const count = data.length / 4;
  const hues = new Float32Array(count);
  const strengths = new Float32Array(count);
  const lights = new Float32Array(count);
  const wheel = new Float32Array(13);
  for (let pixel = 0, at = 0; pixel < count; pixel++, at += 4) {
    if (data[at + 3] === 0) continue;
    const red = data[at]!;
    const green = data[at + 1]!;
    const blue = data[at + 2]!;
    const chroma = Math.max(red, green, blue) - Math.min(red, green, blue);
    hues[pixel] = Math.atan2(Math.sqrt(3) * (green - blue), 2 * red - green - blue);
    // Near-greys keep their colour: a chroma up to 18 counts nothing, 33 half, 48 or more fully.
    strengths[pixel] = clamped((chroma - 18) / 30);
    lights[pixel] = red * 0.35 + green * 0.45 + blue * 0.2;
    // Twelve bins of 30 degrees; the modulo joins both ends of the circle.
    wheel[Math.round((hues[pixel]! / Math.PI + 1) * 6) % 12]! += strengths[pixel]! * chroma;
  }
  const mainHue = (wheel.indexOf(Math.max(...wheel)) / 6 - 1) * Math.PI;

  let [total, light] = [0, 0];
  for (let pixel = 0; pixel < count; pixel++) {
    if (strengths[pixel] === 0) continue;
    // Hues within about 45 degrees of the main one count fully, those beyond 60 not at all.
    strengths[pixel]! *= clamped((Math.cos(hues[pixel]! - mainHue) - 0.5) / 0.2);
    total += strengths[pixel]!;
    light += strengths[pixel]! * lights[pixel]!;
  }
  for (let pixel = 0; pixel < count; pixel++) {
    if (strengths[pixel] === 0) continue;
    const shade = lights[pixel]! / (light / total);
    for (let band = 0, at = pixel * 4; band < 3; band++, at++) {
      // Bytes would wrap around outside 0 to 255, hence the limits.
      const painted = Math.min(target[band]! * shade, target[band]! + (shade - 1) * 140, 255);
      data[at]! += (Math.max(painted, 0) - data[at]!) * strengths[pixel]!;
    }
  }
}
