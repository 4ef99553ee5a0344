import type { SkCanvas } from '@shopify/react-native-skia';

import { isolated } from '@/drawing/paint';
import { recordPicture } from '@/drawing/render';

import { toDegrees } from '../scene/geometry';
import { baseSize, isStraightened, type EditorScene, type SceneLayer } from '../scene/scene';
import { straightenTransform } from '../scene/straighten';
import type { DrawContext } from './draw-context';
import { drawBase } from './photo';
import { drawSticker } from './stickers';
import { drawStroke } from './strokes';
import { drawTag } from './tags';
import { drawTextLayer } from './text';

function applyStraighten(canvas: SkCanvas, scene: EditorScene) {
  if (!isStraightened(scene)) return;
  const { center, scale, radians } = straightenTransform(scene);
  canvas.translate(center.x, center.y);
  canvas.rotate(toDegrees(radians), 0, 0);
  canvas.scale(scale, scale);
  canvas.translate(-center.x, -center.y);
}

function drawLayer(canvas: SkCanvas, scene: EditorScene, layer: SceneLayer, context: DrawContext) {
  switch (layer.kind) {
    case 'stroke':
      return drawStroke(canvas, scene, layer, context);
    case 'text':
      return drawTextLayer(canvas, layer, context.fonts, baseSize(scene));
    case 'sticker':
      return drawSticker(canvas, layer, context);
    case 'tag':
      return drawTag(canvas, layer, context.fonts);
  }
}

/** The photo as it was turned and straightened, then every layer; uncropped. */
export function drawScene(canvas: SkCanvas, scene: EditorScene, context: DrawContext) {
  isolated(canvas, () => {
    applyStraighten(canvas, scene);
    drawBase(canvas, scene, context);
    for (const layer of scene.layers) drawLayer(canvas, scene, layer, context);
  });
}

export function sceneToPicture(scene: EditorScene, context: DrawContext) {
  return recordPicture(baseSize(scene), (canvas) => drawScene(canvas, scene, context));
}

/** One layer alone, to lie over the scene while it is being drawn. */
export function layerToPicture(scene: EditorScene, layer: SceneLayer, context: DrawContext) {
  return recordPicture(baseSize(scene), (canvas) => {
    applyStraighten(canvas, scene);
    drawLayer(canvas, scene, layer, context);
  });
}
