import {
  Skia,
  TextAlign as SkTextAlign,
  type SkCanvas,
  type SkParagraph,
} from '@shopify/react-native-skia';

import type { DrawingFonts } from '@/drawing/fonts';
import { isolated, roundedRect, using, withFill } from '@/drawing/paint';
import { makeParagraph } from '@/drawing/paragraph';
import { drawLeftOut } from '@/drawing/typed-text';

import { toDegrees, type Size } from '../scene/geometry';
import type { TextLayer, TextStyle } from '../scene/scene';

const MAX_LINES = 6;
const WRAP_WIDTH = 0.9;
const MARGIN = 0.35;
const PILL_ALPHA = 0.62;
const OUTLINE_ALPHA = 0.86;
const OUTLINE_OFFSET = 0.055;

const ALIGNMENT = {
  left: SkTextAlign.Left,
  center: SkTextAlign.Center,
  right: SkTextAlign.Right,
} as const;

const AROUND = [
  [-1, 0],
  [1, 0],
  [0, -1],
  [0, 1],
  [-1, -1],
  [1, -1],
  [-1, 1],
  [1, 1],
] as const;

interface TextLayout extends Size {
  paragraph: SkParagraph;
}

export function textStyleOf({ style, pill }: TextLayer): TextStyle {
  return style ?? (pill ? 'solid' : 'plain');
}

export function colorWithOpacity(color: string, opacity: number) {
  if (!/^#[0-9a-f]{6}$/i.test(color)) return color;
  const [red, green, blue] = [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16));
  return `rgba(${red},${green},${blue},${Math.min(1, Math.max(0, opacity))})`;
}

/** The caller owns the paragraph. */
function layoutText(
  layer: TextLayer,
  fonts: DrawingFonts | null,
  base: Size,
  color: string = layer.color,
): TextLayout | null {
  if (!fonts) return null;
  const paragraph = makeParagraph(
    layer.text || ' ',
    { textAlign: ALIGNMENT[layer.align], maxLines: MAX_LINES },
    { color: Skia.Color(color), fontSize: layer.size, fontStyle: { weight: layer.weight } },
    fonts,
  );
  paragraph.layout(WRAP_WIDTH * base.width);
  const width = Math.ceil(paragraph.getLongestLine());
  paragraph.layout(width + 1);
  return { paragraph, width, height: paragraph.getHeight() };
}

/** The text's box with its margin, before it is turned. */
export function measureText(layer: TextLayer, fonts: DrawingFonts | null, base: Size): Size {
  const layout = layoutText(layer, fonts, base);
  if (!layout) return { width: 4 * layer.size, height: layer.size };
  layout.paragraph.dispose();
  const margin = 2 * MARGIN * layer.size;
  return { width: layout.width + margin, height: layout.height + margin };
}

export function drawTextLayer(
  canvas: SkCanvas,
  layer: TextLayer,
  fonts: DrawingFonts | null,
  base: Size,
) {
  const opacity = layer.opacity ?? 1;
  const layout = layoutText(layer, fonts, base, colorWithOpacity(layer.color, opacity));
  if (!layout) return;
  const { paragraph, width, height } = layout;
  const style = textStyleOf(layer);
  using(paragraph, () =>
    isolated(canvas, () => {
      canvas.translate(layer.x, layer.y);
      canvas.rotate(toDegrees(layer.rotation), 0, 0);
      if (style === 'solid') {
        const boxWidth = width + 2 * MARGIN * layer.size;
        const boxHeight = height + 2 * MARGIN * layer.size;
        withFill(`rgba(0,0,0,${PILL_ALPHA * opacity})`, (paint) =>
          canvas.drawRRect(
            roundedRect(-boxWidth / 2, -boxHeight / 2, boxWidth, boxHeight, boxHeight / 2),
            paint,
          ),
        );
      }
      if (style === 'outline') drawOutline(canvas, layer, fonts, base, opacity);
      paragraph.paint(canvas, -width / 2, -height / 2);
      drawLeftOut(canvas, paragraph, layer.text, -width / 2, -height / 2, {
        opacity,
        color: layer.color,
        weight: layer.weight,
      });
    }),
  );
}

function drawOutline(
  canvas: SkCanvas,
  layer: TextLayer,
  fonts: DrawingFonts | null,
  base: Size,
  opacity: number,
) {
  const color = `rgba(0,0,0,${OUTLINE_ALPHA * opacity})`;
  const layout = layoutText(layer, fonts, base, color);
  if (!layout) return;
  const { paragraph, width, height } = layout;
  const offset = Math.max(1, OUTLINE_OFFSET * layer.size);
  using(paragraph, () => {
    for (const [dx, dy] of AROUND) {
      const [x, y] = [dx * offset - width / 2, dy * offset - height / 2];
      paragraph.paint(canvas, x, y);
      drawLeftOut(canvas, paragraph, layer.text, x, y, {
        color,
        weight: layer.weight,
        isOutline: true,
      });
    }
  });
}
