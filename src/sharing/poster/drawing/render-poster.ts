import { loadFonts } from '@/drawing/fonts';
import { writeImageBytes } from '@/drawing/image-files';
import { using } from '@/drawing/paint';
import { encodeImage, renderImage } from '@/drawing/render';

import { POSTER_HEIGHT, POSTER_WIDTH } from '../poster-design';
import type { PosterModel } from '../poster-model';
import { drawPoster } from './draw-poster';
import { disposePosterImages, loadPosterImages } from './poster-images';

const SIZE = { width: POSTER_WIDTH, height: POSTER_HEIGHT };
const QUALITY = 0.95;

/** Draws the share card into a new file. */
export async function renderPoster(model: PosterModel) {
  const loadingImages = loadPosterImages(model);
  try {
    const [fonts, images] = await Promise.all([loadFonts(), loadingImages]);
    const card = renderImage(SIZE, (canvas) => drawPoster(canvas, model, images, fonts));
    const encoded = using(card, () => encodeImage(card, QUALITY));
    return await writeImageBytes(encoded, SIZE);
  } finally {
    void loadingImages.then(disposePosterImages);
  }
}
