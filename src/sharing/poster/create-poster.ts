import { loadDrawing } from '@/drawing/load-drawing';

import type { PosterModel } from './poster-model';

/** Fetches the drawing engine, which the rest of the sheet doesn't need, and draws the card. */
export async function createPoster(model: PosterModel) {
  await loadDrawing();
  const { renderPoster } = await import('./drawing/render-poster');
  return renderPoster(model);
}
