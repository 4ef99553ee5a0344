import {
  FilterMode,
  MipmapMode,
  Skia,
  type SkCanvas,
  type SkImage,
  type SkRect,
} from '@shopify/react-native-skia';

import { rasterizeEmoji } from './emoji';
import { using } from './paint';

const RASTER_PX = 256;
const MAX_IMAGES = 200;

/** Glyphs already drawn, the oldest first; null for one that the system cannot draw. */
const images = new Map<string, SkImage | null>();

function keptImage(key: string, make: () => SkImage | null) {
  const kept = images.get(key);
  if (kept !== undefined) return kept;
  const made = make();
  images.set(key, made);
  if (images.size > MAX_IMAGES) {
    const [oldest, image] = images.entries().next().value!;
    images.delete(oldest);
    image?.dispose();
  }
  return made;
}

/** Draws an image of glyphs, which is made once, into a box. */
export function drawGlyphImage(
  canvas: SkCanvas,
  key: string,
  make: () => SkImage | null,
  box: SkRect,
  opacity = 1,
) {
  const image = keptImage(key, make);
  if (!image) return;
  using(Skia.Paint(), (paint) => {
    paint.setAlphaf(opacity);
    canvas.drawImageRectOptions(
      image,
      Skia.XYWHRect(0, 0, image.width(), image.height()),
      Skia.XYWHRect(box.x, box.y, box.width, box.height),
      FilterMode.Linear,
      MipmapMode.None,
      paint,
    );
  });
}

/** The colour is for signs that the system draws like letters, such as ★. */
export type EmojiLook = { opacity?: number; color?: string };

export const drawEmoji = (
  canvas: SkCanvas,
  glyph: string,
  box: SkRect,
  { opacity, color = '#FFFFFF' }: EmojiLook = {},
) =>
  drawGlyphImage(
    canvas,
    glyph + color,
    () => rasterizeEmoji(glyph, RASTER_PX, color),
    box,
    opacity,
  );
