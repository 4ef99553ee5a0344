import fs from 'node:fs';

import { Skia, type SkImage, type SkSize } from '@shopify/react-native-skia';

import type { DrawingFonts } from '../fonts';

export type Box = [color: string, x: number, y: number, width: number, height: number];

/** A photo made of plain rectangles. */
export function photoOf({ width, height }: SkSize, boxes: readonly Box[]): SkImage {
  const surface = Skia.Surface.Make(width, height)!;
  const paint = Skia.Paint();
  for (const [color, x, y, boxWidth, boxHeight] of boxes) {
    paint.setColor(Skia.Color(color));
    surface.getCanvas().drawRect(Skia.XYWHRect(x, y, boxWidth, boxHeight), paint);
  }
  surface.flush();
  return surface.makeImageSnapshot();
}

/** Reads an image's pixels as "r,g,b,a". */
export function pixelsOf(image: SkImage) {
  const pixels = image.readPixels() as Uint8Array;
  const width = image.width();
  return (x: number, y: number) => {
    const start = 4 * (Math.floor(y) * width + Math.floor(x));
    return [...pixels.slice(start, start + 4)].join();
  };
}

export function interFonts(): DrawingFonts {
  const fonts = Skia.TypefaceFontProvider.Make();
  for (const file of ['Inter_400Regular', 'Inter_700Bold']) {
    const data = Skia.Data.fromBytes(new Uint8Array(fs.readFileSync(`assets/fonts/${file}.ttf`)));
    fonts.registerFont(Skia.Typeface.MakeFreeTypeFaceFromData(data)!, 'Inter');
  }
  return fonts;
}
