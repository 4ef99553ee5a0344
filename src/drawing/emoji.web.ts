import type { SkImage } from '@shopify/react-native-skia';

import { drawWithBrowser } from './browser-letters.web';

/** The drawing library sees no system fonts in the browser; the browser's own canvas does. */
export const rasterizeEmoji = (glyph: string, side: number, color: string): SkImage | null =>
  drawWithBrowser(side, side, (context) => {
    context.font = `${0.82 * side}px sans-serif`;
    context.fillStyle = color;
    context.textAlign = 'center';
    const { actualBoundingBoxAscent: ascent, actualBoundingBoxDescent: descent } =
      context.measureText(glyph);
    context.fillText(glyph, side / 2, (side + ascent - descent) / 2, side);
  });
