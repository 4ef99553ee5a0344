import { AlphaType, ColorType, Skia, type SkImage } from '@shopify/react-native-skia';

/** The drawing library sees no system fonts in the browser; the browser's own canvas does. */
export function rasterizeEmoji(glyph: string, side: number, color: string): SkImage | null {
  const canvas = document.createElement('canvas');
  canvas.width = side;
  canvas.height = side;
  const context = canvas.getContext('2d');
  if (!context) return null;
  context.font = `${0.82 * side}px sans-serif`;
  context.fillStyle = color;
  context.textAlign = 'center';
  const { actualBoundingBoxAscent: ascent, actualBoundingBoxDescent: descent } =
    context.measureText(glyph);
  context.fillText(glyph, side / 2, (side + ascent - descent) / 2, side);
  const { data } = context.getImageData(0, 0, side, side);
  return Skia.Image.MakeImage(
    {
      width: side,
      height: side,
      alphaType: AlphaType.Unpremul,
      colorType: ColorType.RGBA_8888,
    },
    Skia.Data.fromBytes(new Uint8Array(data.buffer)),
    side * 4,
  );
}
