import { clamp } from '@/ui/clamp';

import type { Rect, Size } from './geometry';

export interface Crop {
  originX: number;
  originY: number;
  width: number;
  height: number;
}

type TextAlign = 'left' | 'center' | 'right';
export type TextStyle = 'plain' | 'outline' | 'solid';
export type TagSide = 'left' | 'right';

export interface StrokeLayer {
  kind: 'stroke';
  id: string;
  effect: 'ink' | 'mosaic';
  /** x0, y0, x1, y1, … */
  points: readonly number[];
  width: number;
  color?: string;
  /** Side of one mosaic cell. */
  block?: number;
}

interface PlacedLayer {
  id: string;
  /** Centre of the layer. */
  x: number;
  y: number;
  size: number;
  /** Radians. */
  rotation: number;
}

export interface TextLayer extends PlacedLayer {
  kind: 'text';
  text: string;
  color: string;
  align: TextAlign;
  weight: number;
  style?: TextStyle;
  /** True exactly when the style is "solid". */
  pill: boolean;
  opacity?: number;
}

export interface StickerLayer extends PlacedLayer {
  kind: 'sticker';
  /** "emoji:" and the glyph, or "badge:" and the badge's id. */
  sticker: string;
}

export interface TagLayer extends PlacedLayer {
  kind: 'tag';
  text: string;
  /** Where the plate lies, seen from the dot. */
  side?: TagSide;
}

export type MovableLayer = TextLayer | StickerLayer | TagLayer;
export type SceneLayer = StrokeLayer | MovableLayer;

/**
 * Everything done to one photo. Layers are measured on the photo after its quarter turns and before
 * straightening; the crop lies on the straightened picture.
 */
export interface EditorScene {
  source: Size;
  /** Quarter turns clockwise, 0 to 3. */
  rotation: number;
  /** Degrees, -45 to 45. */
  straighten?: number;
  crop: Crop | null;
  layers: readonly SceneLayer[];
}

export const MIN_STRAIGHTEN = -45;
export const MAX_STRAIGHTEN = 45;
/** Smaller angles are neither drawn nor saved. */
const LEVEL_TOLERANCE_DEGREES = 0.01;

export function createScene(source: Size): EditorScene {
  return {
    source: { width: source.width, height: source.height },
    rotation: 0,
    straighten: 0,
    crop: null,
    layers: [],
  };
}

/** The stored scene, when it was made for a photo of this size; else a fresh one. */
export function initialSceneFor(scene: EditorScene | null | undefined, source: Size) {
  const fits = scene?.source.width === source.width && scene.source.height === source.height;
  return scene && fits ? scene : createScene(source);
}

export function baseSize({ source, rotation }: EditorScene): Size {
  return rotation % 2 === 0
    ? { width: source.width, height: source.height }
    : { width: source.height, height: source.width };
}

function fullCrop(scene: EditorScene): Crop {
  return { originX: 0, originY: 0, ...baseSize(scene) };
}

export function cropRect(scene: EditorScene): Rect {
  const { originX, originY, width, height } = scene.crop ?? fullCrop(scene);
  return { x: originX, y: originY, width, height };
}

export function isCropped(scene: EditorScene) {
  if (!scene.crop) return false;
  const { originX, originY, width, height } = scene.crop;
  const base = baseSize(scene);
  return (
    Math.round(originX) !== 0 ||
    Math.round(originY) !== 0 ||
    Math.round(width) !== base.width ||
    Math.round(height) !== base.height
  );
}

export function isStraightened(scene: EditorScene) {
  return Math.abs(scene.straighten ?? 0) > LEVEL_TOLERANCE_DEGREES;
}

export function sceneIsDirty(scene: EditorScene) {
  return (
    scene.rotation !== 0 || isStraightened(scene) || scene.layers.length > 0 || isCropped(scene)
  );
}

export function setStraighten(scene: EditorScene, degrees: number): EditorScene {
  const straighten = Number.isFinite(degrees) ? clamp(degrees, MIN_STRAIGHTEN, MAX_STRAIGHTEN) : 0;
  return { ...scene, straighten };
}

export function addLayer(scene: EditorScene, layer: SceneLayer): EditorScene {
  return { ...scene, layers: [...scene.layers, layer] };
}

export function updateLayer(
  scene: EditorScene,
  id: string,
  change: (layer: SceneLayer) => SceneLayer,
): EditorScene {
  return {
    ...scene,
    layers: scene.layers.map((layer) => (layer.id === id ? change(layer) : layer)),
  };
}

export function removeLayer(scene: EditorScene, id: string): EditorScene {
  return { ...scene, layers: scene.layers.filter((layer) => layer.id !== id) };
}

export function findMovable(scene: EditorScene, id: string | null): MovableLayer | null {
  const layer = scene.layers.find((candidate) => candidate.id === id);
  return layer && layer.kind !== 'stroke' ? layer : null;
}

let lastLayerNumber = 0;

export function nextLayerId(prefix: string) {
  lastLayerNumber += 1;
  return `${prefix}-${lastLayerNumber}`;
}
