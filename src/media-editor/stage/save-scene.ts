import type { LocalImage } from '@/data/media/local-image';
import { loadFonts } from '@/drawing/fonts';

import type { DrawContext } from '../drawing/draw-context';
import { isLabelled } from '../drawing/stickers';
import { exportScene } from '../export-scene';
import { sceneIsDirty, type EditorScene } from '../scene/scene';

interface SavedPhoto {
  image: LocalImage;
  /** Null for a photo without changes, whose image is the one received. */
  scene: EditorScene | null;
}

export const hasLetters = (scene: EditorScene) =>
  scene.layers.some(
    (layer) =>
      layer.kind === 'text' ||
      layer.kind === 'tag' ||
      (layer.kind === 'sticker' && isLabelled(layer)),
  );

/** Exporting holds the script thread, so the spinner has to be on the screen before. */
const nextPaint = () =>
  new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve, 0)));

/** Exports a photo that was changed. */
export async function saveScene(
  scene: EditorScene,
  source: LocalImage,
  context: DrawContext,
): Promise<SavedPhoto> {
  if (!sceneIsDirty(scene)) return { image: source, scene: null };
  await nextPaint();
  // A file without its texts would be a loss that nobody notices.
  const fonts = hasLetters(scene) ? await loadFonts() : context.fonts;
  return { image: await exportScene(scene, { ...context, fonts }), scene };
}
