import { turnPoint, type Point, type Size } from './geometry';
import type { MovableLayer, SceneLayer } from './scene';

/** The topmost text, sticker or tag whose turned box, widened by `tolerance`, holds the point. */
export function hitTestLayer(
  layers: readonly SceneLayer[],
  point: Point,
  measure: (layer: MovableLayer) => Size,
  tolerance: number,
): MovableLayer | null {
  for (let i = layers.length - 1; i >= 0; i -= 1) {
    const layer = layers[i]!;
    if (layer.kind === 'stroke') continue;
    const { width, height } = measure(layer);
    const away = turnPoint({ x: point.x - layer.x, y: point.y - layer.y }, -layer.rotation);
    if (Math.abs(away.x) <= width / 2 + tolerance && Math.abs(away.y) <= height / 2 + tolerance) {
      return layer;
    }
  }
  return null;
}
