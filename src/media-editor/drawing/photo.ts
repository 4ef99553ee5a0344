import {
  AlphaType,
  FilterMode,
  MipmapMode,
  Skia,
  type SkCanvas,
  type SkImage,
  type SkSurface,
} from '@shopify/react-native-skia';

import { EditorError } from '@/drawing/editor-error';
import { isolated, using, withFill } from '@/drawing/paint';
import { drawImageSmoothly, imageBounds } from '@/drawing/resample';
import { makeMemorySurface } from '@/drawing/surfaces';

import { boundExportSize, type Size } from '../scene/geometry';
import type { EditorScene } from '../scene/scene';
import type { DrawContext } from './draw-context';

/** What shows through a transparent photo; edited photos are saved without transparency. */
const PAPER = '#FFFFFF';

/** Every graphics processor holds an image of this side in one piece. */
const MAX_SCREEN_SIDE = 4096;

/** Makes room for the photo as it was read on a canvas that holds it after its quarter turns. */
function applyQuarterTurns(canvas: SkCanvas, { rotation, source }: EditorScene) {
  if (rotation === 1) canvas.translate(source.height, 0);
  else if (rotation === 2) canvas.translate(source.width, source.height);
  else if (rotation === 3) canvas.translate(0, source.width);
  if (rotation !== 0) canvas.rotate(rotation * 90, 0, 0);
}

function drawPaper(canvas: SkCanvas, photo: SkImage, width: number, height: number) {
  if (photo.getImageInfo().alphaType === AlphaType.Opaque) return;
  withFill(PAPER, (paint) => {
    paint.setAntiAlias(false);
    canvas.drawRect(Skia.XYWHRect(0, 0, width, height), paint);
  });
}

/** Averages all the pixels that fall on one, so that fine patterns do not shimmer. */
function drawSmoothed(canvas: SkCanvas, image: SkImage, { width, height }: Size) {
  canvas.scale(width / image.width(), height / image.height());
  canvas.drawImageOptions(image, 0, 0, FilterMode.Linear, MipmapMode.Linear);
}

export function drawBase(
  canvas: SkCanvas,
  scene: EditorScene,
  { photo, screenPhoto, exportScale }: DrawContext,
) {
  const { width, height } = scene.source;
  isolated(canvas, () => {
    applyQuarterTurns(canvas, scene);
    drawPaper(canvas, photo, width, height);
    if (screenPhoto) return drawSmoothed(canvas, screenPhoto, scene.source);
    drawImageSmoothly(canvas, photo, { x: 0, y: 0, width, height }, { pixelScale: exportScale });
  });
}

function drawReduced(surface: SkSurface, photo: SkImage, { width, height }: Size) {
  const canvas = surface.getCanvas();
  // A see-through cell of a mosaic would leave readable what it has to hide.
  drawPaper(canvas, photo, width, height);
  const target = Skia.XYWHRect(0, 0, width, height);
  canvas.drawImageRectOptions(
    photo,
    imageBounds(photo),
    target,
    FilterMode.Linear,
    MipmapMode.None,
  );
  surface.flush();
  return surface.makeImageSnapshot();
}

/** A copy of a photo that is too large to be moved about on the screen; null for any other. */
export function reduceForScreen(photo: SkImage) {
  if (Math.max(photo.width(), photo.height()) <= MAX_SCREEN_SIDE) return null;
  const size = boundExportSize({ width: photo.width(), height: photo.height() }, MAX_SCREEN_SIDE);
  const surface = makeMemorySurface(size.width, size.height);
  return surface && using(surface, () => drawReduced(surface, photo, size));
}

/** Lays a pixelated copy over the photo, one square per pixel. */
export function drawPixelated(canvas: SkCanvas, scene: EditorScene, mosaic: SkImage) {
  isolated(canvas, () => {
    applyQuarterTurns(canvas, scene);
    canvas.drawImageRectOptions(
      mosaic,
      imageBounds(mosaic),
      Skia.XYWHRect(0, 0, scene.source.width, scene.source.height),
      FilterMode.Nearest,
      MipmapMode.None,
    );
  });
}

function buildMosaicImage(photo: SkImage, block: number) {
  const width = Math.max(1, Math.round(photo.width() / block));
  const height = Math.max(1, Math.round(photo.height() / block));
  const surface = makeMemorySurface(width, height);
  if (!surface) throw new EditorError('export_failed');
  return using(surface, () => drawReduced(surface, photo, { width, height }));
}

/** One pixelated copy of the photo for every side of mosaic cells, in base px. */
export function buildMosaics(photo: SkImage, blocks: readonly number[]) {
  const mosaics = new Map<number, SkImage>();
  try {
    for (const block of blocks) {
      if (block >= 1 && !mosaics.has(block)) {
        mosaics.set(block, buildMosaicImage(photo, Math.round(block)));
      }
    }
  } catch (error) {
    mosaics.forEach((mosaic) => mosaic.dispose());
    throw error;
  }
  return mosaics;
}
