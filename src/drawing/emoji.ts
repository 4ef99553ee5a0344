import { Skia, TextAlign, type SkImage } from '@shopify/react-native-skia';

import { using } from './paint';
import { renderImage } from './render';

/** The glyph in the system's own emoji font, as a square image; null when that fails. */
export function rasterizeEmoji(glyph: string, side: number, color: string): SkImage | null {
  try {
    const line = Skia.ParagraphBuilder.Make({ textAlign: TextAlign.Center, maxLines: 1 })
      .pushStyle({
        color: Skia.Color(color),
        fontFamilies: ['sans-serif'],
        fontSize: 0.82 * side,
      })
      .addText(glyph)
      .build();
    return using(line, () => {
      line.layout(side);
      const height = line.getHeight();
      if (!Number.isFinite(height) || height <= 0) return null;
      const size = { width: side, height: side };
      return using(
        renderImage(size, (canvas) => line.paint(canvas, 0, (side - height) / 2)),
        (image) => image.makeNonTextureImage(),
      );
    });
  } catch {
    return null;
  }
}
