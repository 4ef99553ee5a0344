import { clamp } from '@/ui/clamp';

import { normalizeAngle, toRadians, turnPoint, type Point, type Size } from './geometry';
import {
  baseSize,
  isStraightened,
  MAX_STRAIGHTEN,
  MIN_STRAIGHTEN,
  type EditorScene,
} from './scene';

/** How far a straightened photo is enlarged so that no corner stays empty. */
export function straightenCoverScale({ width, height }: Size, degrees: number) {
  if (!(width > 0 && height > 0)) return 1;
  const clamped = Number.isFinite(degrees) ? clamp(degrees, MIN_STRAIGHTEN, MAX_STRAIGHTEN) : 0;
  const angle = Math.abs(toRadians(clamped));
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return Math.max(cos + (height / width) * sin, cos + (width / height) * sin);
}

interface StraightenTransform {
  center: Point;
  scale: number;
  radians: number;
}

export function straightenTransform(scene: EditorScene): StraightenTransform {
  const base = baseSize(scene);
  const center = { x: base.width / 2, y: base.height / 2 };
  if (!isStraightened(scene)) return { center, scale: 1, radians: 0 };
  const degrees = scene.straighten ?? 0;
  return { center, scale: straightenCoverScale(base, degrees), radians: toRadians(degrees) };
}

/** How a layer is turned that stands upright in what is seen. */
export const uprightRotation = (scene: EditorScene) =>
  isStraightened(scene) ? normalizeAngle(-straightenTransform(scene).radians) : 0;

/** From where layers are stored to where they are seen. */
export function toPicturePoint(scene: EditorScene, point: Point): Point {
  if (!isStraightened(scene)) return point;
  const { center, scale, radians } = straightenTransform(scene);
  const turned = turnPoint({ x: point.x - center.x, y: point.y - center.y }, radians);
  return { x: center.x + turned.x * scale, y: center.y + turned.y * scale };
}

/** From what is seen to where layers are stored. */
export function fromPicturePoint(scene: EditorScene, point: Point): Point {
  if (!isStraightened(scene)) return point;
  const { center, scale, radians } = straightenTransform(scene);
  const away = { x: (point.x - center.x) / scale, y: (point.y - center.y) / scale };
  const turned = turnPoint(away, -radians);
  return { x: center.x + turned.x, y: center.y + turned.y };
}
