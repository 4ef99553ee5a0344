import {
  BRUSH_FRACTIONS,
  MOSAIC_FRACTIONS,
  MOSAIC_WIDTH_FRACTION,
  STICKER_SIZE_FRACTION,
  TAG_SIZE_FRACTION,
  TEXT_SIZE_FRACTION,
  type SizeStep,
} from '../catalogue';
import { stepToBasePx } from '../scene/geometry';
import {
  baseSize,
  cropRect,
  nextLayerId,
  type EditorScene,
  type StickerLayer,
  type StrokeLayer,
  type TagLayer,
  type TextLayer,
} from '../scene/scene';
import { fromPicturePoint, uprightRotation } from '../scene/straighten';
import type { TextLook } from './composing';

/** Upright in the middle of what is seen of the photo. */
function inSight(scene: EditorScene) {
  const { x, y, width, height } = cropRect(scene);
  const center = fromPicturePoint(scene, { x: x + width / 2, y: y + height / 2 });
  return { ...center, rotation: uprightRotation(scene) };
}

export function newText(scene: EditorScene, look: TextLook): TextLayer {
  return {
    kind: 'text',
    id: nextLayerId('text'),
    text: '',
    ...inSight(scene),
    size: stepToBasePx(TEXT_SIZE_FRACTION, baseSize(scene)),
    align: 'center',
    weight: 700,
    ...look,
  };
}

export function newSticker(scene: EditorScene, sticker: string): StickerLayer {
  return {
    kind: 'sticker',
    id: nextLayerId('sticker'),
    sticker,
    ...inSight(scene),
    size: stepToBasePx(STICKER_SIZE_FRACTION, baseSize(scene)),
  };
}

export function newTag(scene: EditorScene): TagLayer {
  return {
    kind: 'tag',
    id: nextLayerId('tag'),
    text: '',
    ...inSight(scene),
    size: stepToBasePx(TAG_SIZE_FRACTION, baseSize(scene)),
  };
}

export function mosaicBlock(scene: EditorScene, step: SizeStep) {
  return Math.round(stepToBasePx(MOSAIC_FRACTIONS[step], baseSize(scene)));
}

export type StrokeLook = { effect: 'ink'; color: string } | { effect: 'mosaic'; step: SizeStep };

export function newStroke(
  scene: EditorScene,
  look: StrokeLook,
  points: readonly number[],
  id: string = nextLayerId(look.effect),
): StrokeLayer {
  const base = baseSize(scene);
  const stroke = { kind: 'stroke', id, points } as const;
  return look.effect === 'ink'
    ? {
        ...stroke,
        effect: 'ink',
        width: stepToBasePx(BRUSH_FRACTIONS.medium, base),
        color: look.color,
      }
    : {
        ...stroke,
        effect: 'mosaic',
        width: stepToBasePx(MOSAIC_WIDTH_FRACTION, base),
        block: mosaicBlock(scene, look.step),
      };
}
