import type { SkImage } from '@shopify/react-native-skia';
import { useEffect, useMemo } from 'react';
import { scheduleOnUI } from 'react-native-worklets';

import type { DrawingFonts } from '@/drawing/fonts';
import { useTranslate } from '@/ui/i18n';

import { BADGE_IDS } from '../catalogue';
import type { DrawContext } from '../drawing/draw-context';
import { layerToPicture, sceneToPicture } from '../drawing/draw-scene';
import { buildMosaics, reduceForScreen } from '../drawing/photo';
import type { EditorScene, StrokeLayer } from '../scene/scene';

interface Disposable {
  dispose: () => void;
}

function release(resources: readonly (Disposable | null)[]) {
  'worklet';
  for (const resource of resources) resource?.dispose();
}

/** Releases what is no longer shown: every recorded picture keeps the whole photo in memory. */
function useReleased(resources: readonly (Disposable | null)[]) {
  useEffect(
    () => () => {
      if (process.env.EXPO_OS === 'web') release(resources);
      // A phone's UI thread may still be drawing them, and gets to this after it has stopped.
      else scheduleOnUI(release, resources);
    },
    [resources],
  );
}

/** The sides of mosaic cells in use, smallest first. */
export function mosaicBlocks(scene: EditorScene, openBlock: number | null) {
  const blocks = new Set<number>();
  for (const layer of scene.layers) {
    if (layer.kind === 'stroke' && layer.effect === 'mosaic' && layer.block) {
      blocks.add(layer.block);
    }
  }
  if (openBlock) blocks.add(openBlock);
  return [...blocks].sort((a, b) => a - b);
}

function useMosaics(photo: SkImage, blocks: readonly number[]) {
  const key = blocks.join();
  // Copies of the photo are made anew only when another size of cells comes into use.
  const mosaics = useMemo(() => {
    const sides = key ? key.split(',').map(Number) : [];
    try {
      return buildMosaics(photo, sides);
    } catch {
      // Mosaic strokes then stay undrawn, and such a photo is not saved.
      return new Map<number, SkImage>();
    }
  }, [photo, key]);
  const images = useMemo(() => [...mosaics.values()], [mosaics]);
  useReleased(images);
  return mosaics;
}

export function useDrawContext(
  photo: SkImage,
  fonts: DrawingFonts | null,
  blocks: readonly number[],
): DrawContext {
  const { translate } = useTranslate();
  const mosaics = useMosaics(photo, blocks);
  return useMemo(() => {
    const labels = BADGE_IDS.map((id) => [id, translate(`mediaEditor.sticker.badgeText.${id}`)]);
    return { photo, mosaics, fonts, badgeLabels: Object.fromEntries(labels) };
  }, [photo, mosaics, fonts, translate]);
}

/** The same context for drawing on the screen. */
export function useScreenContext(context: DrawContext): DrawContext {
  const { photo } = context;
  const copies = useMemo(() => [reduceForScreen(photo)] as const, [photo]);
  useReleased(copies);
  return useMemo(
    () => ({ ...context, screenPhoto: copies[0] ?? context.photo }),
    [context, copies],
  );
}

/** The scene as recorded drawing, made anew only when the scene or what it draws with changes. */
export function useScenePicture(scene: EditorScene, context: DrawContext) {
  const pictures = useMemo(() => [sceneToPicture(scene, context)] as const, [scene, context]);
  useReleased(pictures);
  return pictures[0];
}

/** The stroke under the finger, recorded apart so that the scene is not drawn anew for it. */
export function useLivePicture(
  scene: EditorScene,
  stroke: StrokeLayer | null,
  context: DrawContext,
) {
  const pictures = useMemo(
    () => [stroke && layerToPicture(scene, stroke, context)] as const,
    [scene, stroke, context],
  );
  useReleased(pictures);
  return pictures[0];
}
