import {
  FilterMode,
  MipmapMode,
  Skia,
  type SkCanvas,
  type SkImage,
  type SkPaint,
  type SkRect,
} from '@shopify/react-native-skia';

import { renderImage } from './render';

// Mitchell–Netravali.
const CUBIC = { B: 1 / 3, C: 1 / 3 } as const;

export const imageBounds = (image: SkImage) => Skia.XYWHRect(0, 0, image.width(), image.height());

/** Every pixel is the average of four. */
function halve(image: SkImage) {
  const size = { width: Math.ceil(image.width() / 2), height: Math.ceil(image.height() / 2) };
  return renderImage(size, (canvas) => {
    const half = Skia.XYWHRect(0, 0, size.width, size.height);
    canvas.drawImageRectOptions(
      image,
      imageBounds(image),
      half,
      FilterMode.Linear,
      MipmapMode.None,
    );
  });
}

type Options = {
  paint?: SkPaint;
  /** Pixels of the file for one unit of the canvas. */
  pixelScale?: number;
};

/**
 * Draws a whole image into a box for a file. Cubic sampling alone skips pixels when it reduces by
 * more than two, which turns fine patterns into waves; so the image is halved until it doesn't.
 */
export function drawImageSmoothly(
  canvas: SkCanvas,
  image: SkImage,
  { x, y, width, height }: SkRect,
  { paint, pixelScale = 1 }: Options = {},
) {
  const maxWidth = 2 * Math.max(1, width * pixelScale);
  let source = image;
  try {
    while (source.width() > maxWidth) {
      const larger = source;
      source = halve(larger);
      if (larger !== image) larger.dispose();
    }
    const box = Skia.XYWHRect(x, y, width, height);
    // A phone takes null for no paint, and throws at undefined.
    canvas.drawImageRectCubic(source, imageBounds(source), box, CUBIC.B, CUBIC.C, paint ?? null);
  } finally {
    if (source !== image) source.dispose();
  }
}
