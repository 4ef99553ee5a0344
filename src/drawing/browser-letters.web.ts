import { AlphaType, ColorType, Skia, type SkImage } from '@shopify/react-native-skia';

/** An image that the browser draws, with all the fonts that it finds; null when it can't. */
export function drawWithBrowser(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => void,
): SkImage | null {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  if (!context) return null;
  draw(context);
  const { data } = context.getImageData(0, 0, width, height);
  return Skia.Image.MakeImage(
    { width, height, alphaType: AlphaType.Unpremul, colorType: ColorType.RGBA_8888 },
    Skia.Data.fromBytes(new Uint8Array(data.buffer)),
    width * 4,
  );
}

const fontOf = (size: number, weight: number) => `${weight} ${size}px sans-serif`;

/** How wide the browser draws letters, for each pixel of their size. */
export function browserLettersWidth(letters: string, weight: number) {
  const context = document.createElement('canvas').getContext('2d');
  if (!context) return 0;
  context.font = fontOf(100, weight);
  return context.measureText(letters).width / 100;
}

/** Letters on their line, in an image that is cut to them. */
export const drawLettersWithBrowser = (
  letters: string,
  { width, height, baseline }: { width: number; height: number; baseline: number },
  { size, weight, color }: { size: number; weight: number; color: string },
) =>
  drawWithBrowser(width, height, (context) => {
    context.font = fontOf(size, weight);
    context.fillStyle = color;
    context.fillText(letters, 0, baseline, width);
  });
