import { ImageFormat, Skia, type SkCanvas } from '@shopify/react-native-skia';

import type { LocalImage } from '@/data/media/local-image';
import { loadFonts } from '@/drawing/fonts';
import { writeImageBytes } from '@/drawing/image-files';
import { using, withFill } from '@/drawing/paint';
import { makeParagraph } from '@/drawing/paragraph';
import { makeMemorySurface } from '@/drawing/surfaces';
import { storedMatrix, withOrientation } from '@/drawing/testing/exif';

import type { Size } from '../scene/geometry';

/** A lamp on a table beside a number plate. */
async function paintRoom(canvas: SkCanvas, { width, height }: Size, isCutOut: boolean) {
  const unit = Math.min(width, height) / 100;
  const box = (color: string, x: number, y: number, w: number, h: number) =>
    withFill(color, (paint) => canvas.drawRect(Skia.XYWHRect(x, y, w, h), paint));
  if (!isCutOut) {
    box('#D9C7A8', 0, 0, width, height);
    for (let x = 0; x < width; x += 8 * unit) box('#CDB892', x, 0, unit, 0.7 * height);
    box('#7A4B2A', 0, 0.7 * height, width, 0.3 * height);
  }
  box('#2F5D62', 0.3 * width - 2 * unit, 0.35 * height, 4 * unit, 0.35 * height);
  withFill('#F2A65A', (paint) => canvas.drawCircle(0.3 * width, 0.32 * height, 16 * unit, paint));
  box('#FFFFFF', 0.55 * width, 0.5 * height, 48 * unit, 14 * unit);
  const paragraph = makeParagraph(
    'ABC-1234',
    {},
    { color: Skia.Color('#111111'), fontSize: 9 * unit, fontStyle: { weight: 700 } },
    await loadFonts(),
  );
  using(paragraph, () => {
    paragraph.layout(60 * unit);
    paragraph.paint(canvas, 0.55 * width + 1.5 * unit, 0.5 * height + 1.5 * unit);
  });
}

interface PhotoOptions {
  orientation?: number;
  isCutOut?: boolean;
}

async function makePhoto(
  size: Size,
  { orientation = 1, isCutOut = false }: PhotoOptions = {},
): Promise<LocalImage> {
  const isTurned = orientation > 4;
  const stored = isTurned ? { width: size.height, height: size.width } : size;
  const surface = makeMemorySurface(stored.width, stored.height)!;
  const canvas = surface.getCanvas();
  canvas.concat(storedMatrix(orientation, size.width, size.height));
  await paintRoom(canvas, size, isCutOut);
  surface.flush();
  const bytes = using(surface, () =>
    using(surface.makeImageSnapshot(), (image) =>
      isCutOut
        ? image.encodeToBytes(ImageFormat.PNG, 100)
        : image.encodeToBytes(ImageFormat.JPEG, 90),
    ),
  );
  const format = isCutOut ? 'png' : 'jpeg';
  const file = orientation === 1 ? bytes : withOrientation(bytes, orientation);
  const { uri } = await writeImageBytes({ bytes: file, format }, size);
  return { uri, ...size };
}

async function makeBroken(): Promise<LocalImage> {
  const bytes = Uint8Array.from([0xff, 0xd8, 0xff, 0xe0, 1, 2, 3, 4]);
  const { uri } = await writeImageBytes({ bytes, format: 'jpeg' }, { width: 10, height: 10 });
  return { uri, width: 10, height: 10 };
}

export const SAMPLES = [
  () => makePhoto({ width: 4000, height: 3000 }),
  () => makePhoto({ width: 3000, height: 4000 }, { orientation: 6 }),
  () => makePhoto({ width: 800, height: 800 }, { isCutOut: true }),
  () => makePhoto({ width: 12000, height: 2000 }),
  () => makePhoto({ width: 1, height: 1 }),
  makeBroken,
];

/** One photo for every way to hold a camera; all of them open upright. */
export const ORIENTATIONS = [1, 2, 3, 4, 5, 6, 7, 8].map(
  (orientation) => () => makePhoto({ width: 600, height: 400 }, { orientation }),
);
