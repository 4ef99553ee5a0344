import { normalizeAngle, rotatePoint, type Rect, type Size } from './geometry';
import { baseSize, cropRect, type EditorScene, type SceneLayer } from './scene';
import { estimateTagText, rotateTagAnchor, type MeasureTagText } from './tags';

function rotateRect(rect: Rect, size: Size, turns: number): Rect {
  const from = rotatePoint(rect, size, turns);
  const to = rotatePoint({ x: rect.x + rect.width, y: rect.y + rect.height }, size, turns);
  return {
    x: Math.min(from.x, to.x),
    y: Math.min(from.y, to.y),
    width: Math.abs(to.x - from.x),
    height: Math.abs(to.y - from.y),
  };
}

/** Turns the photo with all its layers and its crop by quarter turns clockwise. */
export function rotateScene(
  scene: EditorScene,
  turns: number,
  measure: MeasureTagText = estimateTagText,
): EditorScene {
  const quarters = ((turns % 4) + 4) % 4;
  if (quarters === 0) return scene;
  const size = baseSize(scene);
  const crop = scene.crop && rotateRect(cropRect(scene), size, quarters);
  return {
    ...scene,
    rotation: (scene.rotation + quarters) % 4,
    layers: scene.layers.map((layer) => rotateLayer(scene, layer, quarters, measure)),
    crop: crop && { originX: crop.x, originY: crop.y, width: crop.width, height: crop.height },
  };
}

function rotateLayer(
  scene: EditorScene,
  layer: SceneLayer,
  quarters: number,
  measure: MeasureTagText,
): SceneLayer {
  if (layer.kind === 'tag') return rotateTagAnchor(scene, layer, quarters, measure);
  const size = baseSize(scene);
  if (layer.kind === 'stroke') {
    return { ...layer, points: rotatePoints(layer.points, size, quarters) };
  }
  return {
    ...layer,
    ...rotatePoint(layer, size, quarters),
    rotation: normalizeAngle(layer.rotation + (quarters * Math.PI) / 2),
  };
}

function rotatePoints(points: readonly number[], size: Size, quarters: number) {
  const turned: number[] = [];
  for (let i = 0; i + 1 < points.length; i += 2) {
    const { x, y } = rotatePoint({ x: points[i]!, y: points[i + 1]! }, size, quarters);
    turned.push(x, y);
  }
  return turned;
}
