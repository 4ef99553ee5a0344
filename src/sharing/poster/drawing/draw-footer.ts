import { Skia } from '@shopify/react-native-skia';
import { create as createQr } from 'qrcode';

import { roundedRect, withFill } from '@/drawing/paint';

import { CONTENT_RIGHT, GUTTER, PosterColors, PosterLayout, PosterType } from '../poster-design';
import type { PosterModel } from '../poster-model';
import type { Pen } from './pen';

const { footer, divider } = PosterLayout;
const FINDER_SIZE = 7;
const FLOWER = { petals: 9, spread: 13.4, petalRadius: 6.6, heartRadius: 6.8 };
const DASH = { length: 12, gap: 10, line: 3 };

/** The highest level of error correction makes up for what the mark covers. */
const encodeQr = (text: string) => createQr(text, { errorCorrectionLevel: 'H' }).modules;

const finderCorners = (size: number) => [
  { row: 0, column: 0 },
  { row: 0, column: size - FINDER_SIZE },
  { row: size - FINDER_SIZE, column: 0 },
];

function isFinderModule(row: number, column: number, size: number) {
  const isWithin = (at: number, start: number) => at >= start && at < start + FINDER_SIZE;
  return finderCorners(size).some(
    (corner) => isWithin(row, corner.row) && isWithin(column, corner.column),
  );
}

/** A square in the middle of the code's plate. */
function onPlate(side: number, radius: number) {
  const inset = (footer.plate - side) / 2;
  return roundedRect(GUTTER + inset, footer.top + inset, side, side, radius);
}

export function drawDivider({ canvas }: Pen) {
  withFill(PosterColors.hairline, (paint) => {
    for (let x = GUTTER; x < CONTENT_RIGHT; x += DASH.length + DASH.gap) {
      const length = Math.min(DASH.length, CONTENT_RIGHT - x);
      canvas.drawRect(Skia.XYWHRect(x, divider.top - DASH.line / 2, length, DASH.line), paint);
    }
  });
}

/**
 * The flower of the app's icon, in two colours that readers tell apart. In the middle of the code
 * they look for a dot in a ring, to straighten it by, and would mistake the icon's letter for that.
 */
function drawMark(pen: Pen) {
  pen.fill(onPlate(footer.codeLogo + 16, 22), PosterColors.codePlate);
  pen.fill(onPlate(footer.codeLogo, 18), PosterColors.band);
  const { petals, spread, petalRadius, heartRadius } = FLOWER;
  const { x, y } = onPlate(0, 0).rect;
  withFill(PosterColors.onBand, (paint) => {
    for (let petal = 0; petal < petals; petal += 1) {
      const angle = Math.PI * (1 / 2 + (2 * petal) / petals);
      const [petalX, petalY] = [x + spread * Math.cos(angle), y + spread * Math.sin(angle)];
      pen.canvas.drawCircle(petalX, petalY, petalRadius, paint);
    }
    pen.canvas.drawCircle(x, y, spread, paint);
  });
  pen.fill(onPlate(2 * heartRadius, heartRadius), PosterColors.band);
}

export function drawCode(pen: Pen, url: string) {
  const plate = onPlate(footer.plate, footer.plateRadius);
  pen.fill(plate, PosterColors.codePlate);
  pen.outline(plate, PosterColors.hairline, 2);

  const matrix = encodeQr(url);
  const { size } = matrix;
  const unit = footer.code / size;
  const { x, y } = onPlate(footer.code, 0).rect;
  /** All in modules. */
  const square = (row: number, column: number, side: number, radius: number) =>
    roundedRect(x + column * unit, y + row * unit, side * unit, side * unit, radius * unit);

  withFill(PosterColors.ink, (paint) => {
    for (let row = 0; row < size; row += 1) {
      for (let column = 0; column < size; column += 1) {
        if (!matrix.get(row, column) || isFinderModule(row, column, size)) continue;
        pen.canvas.drawRRect(square(row, column, 1, 0.35), paint);
      }
    }
  });
  for (const { row, column } of finderCorners(size)) {
    pen.outline(square(row + 0.5, column + 0.5, 6, 1.6), PosterColors.ink, unit);
    pen.fill(square(row + 2, column + 2, 3, 0.9), PosterColors.ink);
  }
  drawMark(pen);
}

export function drawFooterText(pen: Pen, { scanTitle, scanSteps }: PosterModel) {
  const x = GUTTER + footer.plate + 32;
  const width = CONTENT_RIGHT - x;
  const titleLook = { size: PosterType.scanTitle, color: PosterColors.ink, maxLines: 2, width };
  const stepLook = { size: PosterType.scanStep, color: PosterColors.inkMuted, width };
  const lines = [
    pen.layout(scanTitle, { ...titleLook, weight: 700 }),
    ...scanSteps.map((step) => pen.layout(step, stepLook)),
  ];
  const height = lines.reduce((sum, line) => sum + line.height + footer.stepGap, -footer.stepGap);
  let y = footer.top + (footer.plate - height) / 2;
  for (const line of lines) {
    line.paint(x, y);
    y += line.height + footer.stepGap;
  }
}
