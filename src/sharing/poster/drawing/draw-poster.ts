import { Skia, type SkCanvas } from '@shopify/react-native-skia';

import type { DrawingFonts } from '@/drawing/fonts';
import { isolated, roundedRect, using } from '@/drawing/paint';

import {
  CONTENT_WIDTH,
  GUTTER,
  POSTER_WIDTH,
  PosterColors,
  PosterLayout,
  PosterType,
} from '../poster-design';
import type { PosterModel } from '../poster-model';
import { drawBand } from './draw-band';
import { drawCode, drawDivider, drawFooterText } from './draw-footer';
import { drawPrice, drawSeller } from './draw-identity';
import { createPen, type Pen } from './pen';
import type { PosterImages } from './poster-images';

const WELL_ICON = 168;
const STAMP = { degrees: -11, padX: 44, padY: 22, radius: 16, line: 5 };
const PHOTO_CENTRE = {
  x: POSTER_WIDTH / 2,
  y: PosterLayout.photo.top + PosterLayout.photo.height / 2,
};

function drawTitle(pen: Pen, title: string) {
  const { top, maxLines } = PosterLayout.title;
  const look = { size: PosterType.title, color: PosterColors.ink, serif: true, maxLines };
  pen.layout(title, { ...look, weight: 700 }).paint(GUTTER, top);
}

function drawStamp(pen: Pen, label: string) {
  const look = { size: PosterType.sold, color: PosterColors.onSold, letterSpacing: 8 };
  const text = pen.layout(label, { ...look, weight: 800 });
  const width = text.width + 2 * STAMP.padX;
  const height = text.height + 2 * STAMP.padY;
  isolated(pen.canvas, () => {
    pen.canvas.translate(PHOTO_CENTRE.x, PHOTO_CENTRE.y);
    pen.canvas.rotate(STAMP.degrees, 0, 0);
    const box = roundedRect(-width / 2, -height / 2, width, height, STAMP.radius);
    pen.outline(box, PosterColors.onSold, STAMP.line);
    text.paint(-text.width / 2, -text.height / 2);
  });
}

function drawPhoto(pen: Pen, { soldLabel }: PosterModel, { photo, logo }: PosterImages) {
  const { top, height, radius } = PosterLayout.photo;
  const frame = roundedRect(GUTTER, top, CONTENT_WIDTH, height, radius);
  if (photo) pen.cover(frame, photo);
  else pen.fill(frame, PosterColors.photoWell);
  if (!photo && !soldLabel && logo) {
    const x = PHOTO_CENTRE.x - WELL_ICON / 2;
    const y = PHOTO_CENTRE.y - WELL_ICON / 2;
    pen.cover(roundedRect(x, y, WELL_ICON, WELL_ICON, 0.24 * WELL_ICON), logo);
  }
  pen.outline(frame, PosterColors.hairline, 2);
  if (!soldLabel) return;
  pen.fill(frame, PosterColors.soldScrim);
  drawStamp(pen, soldLabel);
}

export function drawPoster(
  canvas: SkCanvas,
  model: PosterModel,
  images: PosterImages,
  fonts: DrawingFonts,
) {
  using(createPen(canvas, fonts), (pen) => {
    canvas.drawColor(Skia.Color(PosterColors.paper));
    drawBand(pen, model, images.wordmark);
    const priceLeft = drawPrice(pen, model);
    drawSeller(pen, model, images.avatar, priceLeft);
    drawTitle(pen, model.title);
    drawPhoto(pen, model, images);
    drawDivider(pen);
    drawCode(pen, model.qrUrl);
    drawFooterText(pen, model);
  });
}
