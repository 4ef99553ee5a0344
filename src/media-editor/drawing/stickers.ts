import { Skia, TextAlign, type SkCanvas } from '@shopify/react-native-skia';

import { drawEmoji } from '@/drawing/emoji-image';
import type { DrawingFonts } from '@/drawing/fonts';
import { isolated, roundedRect, using, withFill, withLine } from '@/drawing/paint';
import { makeParagraph } from '@/drawing/paragraph';

import { BADGE_SPECS, type BadgeId, type BadgeSpec } from '../catalogue';
import { toDegrees, type Size } from '../scene/geometry';
import type { StickerLayer } from '../scene/scene';
import type { DrawContext } from './draw-context';

const BADGE = 'badge:';
const EMOJI = 'emoji:';

function badgeOf(sticker: string): { id: BadgeId; spec: BadgeSpec | undefined } | null {
  if (!sticker.startsWith(BADGE)) return null;
  const id = sticker.slice(BADGE.length) as BadgeId;
  return { id, spec: BADGE_SPECS[id] };
}

export function stickerSize({ sticker, size }: StickerLayer): Size {
  const badge = badgeOf(sticker);
  return { width: size, height: badge ? size / (badge.spec?.aspect ?? 1) : size };
}

/** Whether it needs the editor's font. */
export const isLabelled = ({ sticker }: StickerLayer) => badgeOf(sticker)?.spec?.shape === 'pill';

export function drawSticker(canvas: SkCanvas, layer: StickerLayer, context: DrawContext) {
  const box = stickerSize(layer);
  const badge = badgeOf(layer.sticker);
  isolated(canvas, () => {
    canvas.translate(layer.x, layer.y);
    canvas.rotate(toDegrees(layer.rotation), 0, 0);
    if (badge) {
      drawBadge(canvas, badge.id, box, context.badgeLabels?.[badge.id] ?? '', context.fonts);
    } else {
      const centred = { x: -box.width / 2, y: -box.height / 2, ...box };
      drawEmoji(canvas, layer.sticker.slice(EMOJI.length), centred);
    }
  });
}

/** Centred on the canvas's origin. */
function drawBadge(
  canvas: SkCanvas,
  id: BadgeId,
  box: Size,
  label: string,
  fonts: DrawingFonts | null,
) {
  const spec: BadgeSpec | undefined = BADGE_SPECS[id];
  if (!spec) return;
  if (spec.shape === 'ring') drawRing(canvas, spec, box);
  else if (spec.shape === 'arrow') drawArrow(canvas, spec, box);
  else drawPill(canvas, spec, box, label, fonts);
}

function drawPill(
  canvas: SkCanvas,
  { color, textColor = '#FFFFFF' }: BadgeSpec,
  { width, height }: Size,
  label: string,
  fonts: DrawingFonts | null,
) {
  withFill(color, (paint) =>
    canvas.drawRRect(roundedRect(-width / 2, -height / 2, width, height, height / 2), paint),
  );
  if (!fonts || !label) return;
  const paragraph = makeParagraph(
    label.toUpperCase(),
    { textAlign: TextAlign.Center, maxLines: 1 },
    {
      color: Skia.Color(textColor),
      fontSize: 0.46 * height,
      fontStyle: { weight: 700 },
      letterSpacing: 0.02 * height,
    },
    fonts,
  );
  using(paragraph, () => {
    paragraph.layout(width);
    paragraph.paint(canvas, -width / 2, -paragraph.getHeight() / 2);
  });
}

/** A shaft from the left edge and a head that points right. */
function drawArrow(canvas: SkCanvas, { color }: BadgeSpec, { width, height }: Size) {
  const outline = [
    [-0.5, -0.18],
    [0.16, -0.18],
    [0.16, -0.5],
    [0.5, 0],
    [0.16, 0.5],
    [0.16, 0.18],
    [-0.5, 0.18],
  ].map(([x, y]) => Skia.Point(x! * width, y! * height));
  using(Skia.Path.Polygon(outline, true), (path) =>
    withFill(color, (paint) => canvas.drawPath(path, paint)),
  );
}

function drawRing(canvas: SkCanvas, { color }: BadgeSpec, { width, height }: Size) {
  const inset = 0.06 * height;
  const oval = Skia.XYWHRect(
    inset - width / 2,
    inset - height / 2,
    width - 2 * inset,
    height - 2 * inset,
  );
  withLine(color, Math.max(2, 0.08 * height), (paint) => canvas.drawOval(oval, paint));
}
