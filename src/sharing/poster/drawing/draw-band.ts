import { ClipOp, type SkImage } from '@shopify/react-native-skia';

import { isolated, roundedRect, withFill } from '@/drawing/paint';
import { drawImageSmoothly } from '@/drawing/resample';

import { GUTTER, POSTER_WIDTH, PosterColors, PosterLayout, PosterType } from '../poster-design';
import type { PosterModel } from '../poster-model';
import type { Pen } from './pen';

const { band } = PosterLayout;
const DATE_TOP = 82;

const widthAt = (image: SkImage, height: number) => (height * image.width()) / image.height();

function drawFaintWordmark({ canvas }: Pen, wordmark: SkImage) {
  const height = 1.1 * band.height;
  const width = widthAt(wordmark, height);
  isolated(canvas, () => {
    canvas.clipRRect(roundedRect(0, 0, POSTER_WIDTH, band.height, 0), ClipOp.Intersect, false);
    canvas.translate(0.7 * POSTER_WIDTH, band.height / 2);
    canvas.rotate(-8, 0, 0);
    withFill('rgba(255,255,255,0.1)', (paint) =>
      drawImageSmoothly(
        canvas,
        wordmark,
        { x: -width / 2, y: -height / 2, width, height },
        { paint },
      ),
    );
  });
}

function drawDate(pen: Pen, { publishedLabel, publishedDate }: PosterModel) {
  const look = { weight: 700, align: 'right' } as const;
  const label = pen.layout(publishedLabel, {
    ...look,
    size: PosterType.bandLabel,
    color: PosterColors.bandMuted,
    letterSpacing: 3,
  });
  label.paint(GUTTER, DATE_TOP);
  pen
    .layout(publishedDate, { ...look, size: PosterType.bandDate, color: PosterColors.onBand })
    .paint(GUTTER, DATE_TOP + label.height + 6);
}

function drawTeeth({ canvas }: Pen) {
  const count = Math.round(POSTER_WIDTH / (band.toothRadius * 2.4));
  withFill(PosterColors.paper, (paint) => {
    for (let tooth = 0; tooth < count; tooth += 1) {
      canvas.drawCircle(
        ((tooth + 0.5) * POSTER_WIDTH) / count,
        band.height,
        band.toothRadius,
        paint,
      );
    }
  });
}

/** The top of a price tag: punched, toothed, with the wordmark and the date. */
export function drawBand(pen: Pen, model: PosterModel, wordmark: SkImage | null) {
  const { holeWidth, holeHeight, holeTop, wordmarkHeight, wordmarkTop } = band;
  pen.fill(roundedRect(0, 0, POSTER_WIDTH, band.height, 0), PosterColors.band);
  if (wordmark) drawFaintWordmark(pen, wordmark);
  const holeLeft = (POSTER_WIDTH - holeWidth) / 2;
  pen.fill(
    roundedRect(holeLeft, holeTop, holeWidth, holeHeight, holeHeight / 2),
    PosterColors.paper,
  );
  if (wordmark) {
    const size = { width: widthAt(wordmark, wordmarkHeight), height: wordmarkHeight };
    drawImageSmoothly(pen.canvas, wordmark, { x: GUTTER, y: wordmarkTop, ...size });
  }
  drawDate(pen, model);
  drawTeeth(pen);
}
