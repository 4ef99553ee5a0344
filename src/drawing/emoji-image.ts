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

/** Glyphs already drawn; null for one that the system cannot draw. Kept while the app runs. */
const images = new Map<string, SkImage | null>();

/** The colour is for signs that the system draws like letters, such as ★. */
export type EmojiLook = { opacity?: number; color?: string };

export function drawEmoji(
  canvas: SkCanvas,
  glyph: string,
  box: SkRect,
  { opacity = 1, color = '#FFFFFF' }: EmojiLook = {},
) {
  const key = glyph + color;
  let image = images.get(key);
  if (image === undefined) {
    image = rasterizeEmoji(glyph, RASTER_PX, color);
    images.set(key, image);
  }
  if (!image) return;
  const drawn = image;
  using(Skia.Paint(), (paint) => {
    paint.setAlphaf(opacity);
    canvas.drawImageRectOptions(
      drawn,
      Skia.XYWHRect(0, 0, drawn.width(), drawn.height()),
      Skia.XYWHRect(box.x, box.y, box.width, box.height),
      FilterMode.Linear,
      MipmapMode.None,
      paint,
    );
  });
}
