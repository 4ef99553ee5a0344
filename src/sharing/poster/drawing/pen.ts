import {
  ClipOp,
  Skia,
  TextAlign,
  type SkCanvas,
  type SkImage,
  type SkParagraph,
  type SkRRect,
} from '@shopify/react-native-skia';

import { SANS_FAMILY, SERIF_FAMILY, type DrawingFonts } from '@/drawing/fonts';
import { isolated, using, withFill, withLine } from '@/drawing/paint';
import { makeParagraph, naturalWidth } from '@/drawing/paragraph';
import { drawImageSmoothly } from '@/drawing/resample';
import { drawLeftOut } from '@/drawing/typed-text';

import { CONTENT_WIDTH } from '../poster-design';

/** Texts break at this share of their width. */
export const WRAP_SHARE = 0.9;

const ALIGNMENT = { left: TextAlign.Left, center: TextAlign.Center, right: TextAlign.Right };

type TextLook = {
  size: number;
  color: string;
  serif?: boolean;
  weight?: 400 | 700 | 800;
  letterSpacing?: number;
  align?: keyof typeof ALIGNMENT;
  maxLines?: number;
  width?: number;
};

/** Draws the card's shapes and texts. It keeps the texts that it has laid out until it is disposed of. */
export function createPen(canvas: SkCanvas, fonts: DrawingFonts) {
  const paragraphs: SkParagraph[] = [];

  function paragraphOf(text: string, look: TextLook) {
    const { size, color, serif, weight = 400, letterSpacing = 0, align = 'left' } = look;
    return makeParagraph(
      text,
      { textAlign: ALIGNMENT[align], maxLines: look.maxLines ?? 1, ellipsis: '…' },
      {
        fontSize: size,
        color: Skia.Color(color),
        fontFamilies: serif ? [SERIF_FAMILY, SANS_FAMILY] : [SANS_FAMILY],
        fontStyle: { weight },
        letterSpacing,
      },
      fonts,
    );
  }

  return {
    canvas,

    /** How wide a text is on one line, uncut. */
    measure: (text: string, look: TextLook) => using(paragraphOf(text, look), naturalWidth),

    /** A block of text that is painted by its upper left corner. */
    layout(text: string, look: TextLook) {
      const { align = 'left', width: room = CONTENT_WIDTH } = look;
      const paragraph = paragraphOf(text, look);
      paragraphs.push(paragraph);
      paragraph.layout(WRAP_SHARE * room);
      const width = Math.min(Math.ceil(paragraph.getLongestLine()), room);
      paragraph.layout((align === 'left' ? width : room) + 1);
      const height = paragraph.getHeight();
      return {
        width,
        height,
        baseline: paragraph.getLineMetrics()[0]?.baseline ?? height,
        paint(x: number, y: number) {
          paragraph.paint(canvas, x, y);
          drawLeftOut(canvas, paragraph, text, x, y, { color: look.color, weight: look.weight });
        },
      };
    },

    fill: (shape: SkRRect, color: string) =>
      withFill(color, (paint) => canvas.drawRRect(shape, paint)),

    outline: (shape: SkRRect, color: string, width: number) =>
      withLine(color, width, (paint) => canvas.drawRRect(shape, paint)),

    /** Fills the shape with the middle of the image. */
    cover(shape: SkRRect, image: SkImage) {
      const { x, y, width: boxWidth, height: boxHeight } = shape.rect;
      const scale = Math.max(boxWidth / image.width(), boxHeight / image.height());
      const width = scale * image.width();
      const height = scale * image.height();
      const target = { x: x + (boxWidth - width) / 2, y: y + (boxHeight - height) / 2 };
      isolated(canvas, () => {
        canvas.clipRRect(shape, ClipOp.Intersect, true);
        drawImageSmoothly(canvas, image, { ...target, width, height });
      });
    },

    dispose: () => paragraphs.forEach((paragraph) => paragraph.dispose()),
  };
}

export type Pen = ReturnType<typeof createPen>;
