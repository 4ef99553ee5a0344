import { Skia, TextAlign, type SkCanvas } from '@shopify/react-native-skia';

import type { DrawingFonts } from '@/drawing/fonts';
import { isolated, roundedRect, using, withFill, withLine } from '@/drawing/paint';
import { makeParagraph } from '@/drawing/paragraph';
import { drawLeftOut } from '@/drawing/typed-text';

import { EditorColors } from '../editor-theme';
import { toDegrees } from '../scene/geometry';
import type { TagLayer } from '../scene/scene';
import { estimateTagText, measureTag, TAG, type MeasureTagText } from '../scene/tags';

const LABEL_SHADOW = { color: 'rgba(0,0,0,0.55)', blur: 0.14 } as const;
const MEASURING_WIDTH = 60;
const PLATE_FILL = 'rgba(0,0,0,0.52)';
const PLATE_OUTLINE = 'rgba(255,255,255,0.22)';
const DOT_OUTLINE = 'rgba(255,255,255,0.92)';

function tagParagraph(text: string, size: number, fonts: DrawingFonts) {
  const paragraph = makeParagraph(
    text,
    { textAlign: TextAlign.Center, maxLines: 1 },
    {
      color: Skia.Color(EditorColors.onPhoto),
      fontSize: TAG.font * size,
      fontStyle: { weight: 400 },
      letterSpacing: TAG.tracking * size,
      shadows: [
        {
          color: Skia.Color(LABEL_SHADOW.color),
          offset: Skia.Point(0, 0),
          blurRadius: LABEL_SHADOW.blur * size,
        },
      ],
    },
    fonts,
  );
  paragraph.layout(MEASURING_WIDTH * size);
  return paragraph;
}

/** The label's real width once the fonts are there, an estimate before. */
export function measureTagTextWithFonts(fonts: DrawingFonts | null): MeasureTagText {
  if (!fonts) return estimateTagText;
  return (text, size) =>
    using(
      tagParagraph(text, size, fonts),
      (paragraph) => Math.ceil(paragraph.getLongestLine()) + 1,
    );
}

/** A dot on the labelled point, a line from it, and a plate with the label. */
export function drawTag(canvas: SkCanvas, tag: TagLayer, fonts: DrawingFonts | null) {
  if (!fonts) return;
  const { size } = tag;
  const { width } = measureTag(tag, measureTagTextWithFonts(fonts));
  const radius = TAG.dot * size;
  const plateWidth = width - TAG.leader * size;
  const plateHeight = TAG.plate * size;
  const line = Math.max(1, TAG.hairline * size);
  const isLeft = tag.side === 'left';
  const dot = isLeft ? width / 2 - radius : radius - width / 2;
  const plate = isLeft ? -width / 2 : TAG.leader * size - width / 2;

  isolated(canvas, () => {
    canvas.translate(tag.x, tag.y);
    canvas.rotate(toDegrees(tag.rotation), 0, 0);
    withLine(EditorColors.accent, line, (paint) =>
      canvas.drawLine(dot, 0, isLeft ? plate + plateWidth : plate, 0, paint),
    );
    withFill(EditorColors.accent, (paint) => canvas.drawCircle(dot, 0, radius, paint));
    withLine(DOT_OUTLINE, line, (paint) => canvas.drawCircle(dot, 0, radius, paint));
    withFill(PLATE_FILL, (paint) =>
      canvas.drawRRect(
        roundedRect(plate, -plateHeight / 2, plateWidth, plateHeight, plateHeight / 2),
        paint,
      ),
    );
    withLine(PLATE_OUTLINE, line, (paint) =>
      canvas.drawRRect(
        roundedRect(
          plate + line / 2,
          (line - plateHeight) / 2,
          plateWidth - line,
          plateHeight - line,
          (plateHeight - line) / 2,
        ),
        paint,
      ),
    );
    using(tagParagraph(tag.text, size, fonts), (label) => {
      label.layout(Math.max(1, plateWidth - 2 * TAG.padding * size));
      const x = plate + TAG.padding * size;
      const y = -label.getHeight() / 2;
      label.paint(canvas, x, y);
      drawLeftOut(canvas, label, tag.text, x, y);
    });
  });
}
